import type { SchemaDefinition } from '../engine/types';

/** Gives back the definition; its exact type is what a record type is made from. */
export function defineSchema<const Schema extends SchemaDefinition>(definition: Schema): Schema {
  return definition;
}
