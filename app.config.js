/**
 * Adds to `app.json` what each maker of a phone app has to bring along. The location SDK records in release builds for
 * Android only with a licence key, which its plugin puts into the app's manifest.
 */
module.exports = ({ config }) => ({
  ...config,
  plugins: [
    ...config.plugins,
    ['react-native-background-geolocation', { license: process.env.JORVELA_LOCATION_SDK_LICENSE ?? '' }],
  ],
});
