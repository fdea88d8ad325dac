namespace OVMod.Env;

public enum FogMode
{
    /// <summary>The fog grows evenly from a start to an end distance.</summary>
    Linear,

    /// <summary>The fog grows exponentially with the distance, by its density.</summary>
    Exponential,
}
