

namespace OVMod.Tools.Driving;

/// <summary>The player's hands and eyes: how a driven run touches and reads what is on screen.</summary>
public interface IInputDriver
{
    /// <summary>False with the reason when the object cannot be touched where it stands (covered, off, outside).</summary>
    bool Click(Node target, out string fault);

    /// <summary>Presses on one object and lets go over another.</summary>
    bool Drag(Node from, Node to, out string fault);
    void Type(string text);
    bool Key(string name, float seconds);
    void Wheel(float steps);

    /// <summary>What a player reads on the object and below it.</summary>
    string TextOf(Node node);

    /// <summary>Whether a player can see it: active, with size, not faded out.</summary>
    bool IsSeen(Node node);

    /// <summary>Draws the present state into a file. False where no picture can be drawn.</summary>
    bool Shoot(string file);
}
