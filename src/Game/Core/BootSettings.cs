using System.Globalization;
using OVMod.Engine.Content;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Where the program finds and keeps things, and who it plays with.</summary>
public sealed record BootSettings
{
    public required ContentFolder Content { get; init; }

    /// <summary>Settings, downloads and the local account.</summary>
    public required string DataPath { get; init; }

    /// <summary>Address of the configuration server; empty takes that of the build's settings.</summary>
    public string Server { get; init; } = "";

    /// <summary>Whether <see cref="Server"/> is an address that the player has given, and not the game's own server.</summary>
    public bool IsGuest { get; init; }

    /// <summary>False while the game's own server is still starting.</summary>
    public Func<bool> IsServerReady { get; init; } = static () => true;

    /// <summary>Why the game's own server does not run, as a sentence for the player; null while it does.</summary>
    public Func<string?> ServerFault { get; init; } = static () => null;

    /// <summary>Starts the game's own server again after it was given up.</summary>
    public Action? RestartServer { get; init; }

    /// <summary>The captains among whom the player has to choose before he can play; null if he has not.</summary>
    public Func<List<SavedCaptain>?> FindCaptains { get; init; } = static () => null;

    /// <summary>Lets the player go on with a captain, or without one. Returns false when the disk does not allow it.</summary>
    public Func<SavedCaptain?, bool> ChooseCaptain { get; init; } = static _ => true;

    public bool Debug { get; init; }

    /// <summary>Two letters that replace the player's choice of language; empty keeps it.</summary>
    public string Language { get; init; } = "";
}
