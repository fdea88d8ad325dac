global using Common;
global using ERROR;
global using OVMod.Network;
global using OVMod.Server.Requests;
global using OVMod.Server.State;
global using PacketDataDef;
global using PacketDef;
