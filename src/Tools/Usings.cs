global using System.Numerics;
global using Common;
global using OVMod.Engine;
global using PacketDataDef;
