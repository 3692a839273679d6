#!/bin/sh
# Starts the browser without the suggestions of its address bar, which nobody sees: they take a process or two for each page.
# Of several such lists, Chromium takes only the last, so they join that of Playwright.
for argument; do
  shift
  case $argument in
    --disable-features=*) argument="$argument,WebUIOmniboxPopup,WebUIOmniboxAimPopup,AimEnabled" ;;
  esac
  set -- "$@" "$argument"
done
exec "$JORVELA_CHROMIUM" "$@"
