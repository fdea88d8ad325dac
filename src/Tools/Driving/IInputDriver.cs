

namespace OVMod.Tools.Driving;

/// <summary>Operates and reads the game's screen like a player.</summary>
public interface IInputDriver
{
    /// <summary>Clicks an object. Returns false with the reason when that is not possible, for example because it is covered.</summary>
    bool Click(Node target, out string fault);

    /// <summary>Clicks twice at the same place, whatever the first click has brought there.</summary>
    bool DoubleClick(Node target, out string fault);

    /// <summary>Presses on one object and releases over another.</summary>
    bool Drag(Node from, Node to, out string fault);
    void Type(string text);
    bool Key(string name, float seconds);
    void Wheel(float steps);

    /// <summary>The visible text on an object and below it.</summary>
    string TextOf(Node node);

    /// <summary>True when a player can see the object: it is active, has a size, and is not transparent.</summary>
    bool IsSeen(Node node);

    /// <summary>Saves a picture of the screen. Returns false when nothing can be drawn.</summary>
    bool Shoot(string file);
}
