global using System.Numerics;
global using OVMod.Engine;
