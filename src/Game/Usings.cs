global using System.Numerics;
global using Common;
global using OVMod.Engine;
global using PacketDataDef;
global using PacketDef;
global using AchievementManager = OVMod.Ach.AchievementManager;
global using TextTable = OVMod.Data.TextTable;
