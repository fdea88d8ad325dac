/*
 * Gives each frame hook its own bit, so that values combine.
 */
namespace OVMod.Engine;

[Flags]
internal enum Hook { None = 0, Physics = 1, Update = 2, Late = 4, Display = 8 }
