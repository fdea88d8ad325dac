namespace OVMod.Env;

public enum FogMode
{
    /// <summary>Grows evenly between a start and an end distance.</summary>
    Linear,

    /// <summary>Grows by its density.</summary>
    Exponential,
}
