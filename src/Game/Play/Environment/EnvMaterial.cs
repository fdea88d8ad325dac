using OVMod.Engine.Rendering;

namespace OVMod.Env;

/// <summary>The surfaces of one model of the scenery. They turn metallic while a technique plays.</summary>
public sealed class EnvMaterial(ModelView model)
{
    private readonly float m_default = model.Sheen;

    public void Update(float value) => model.Sheen = float.Lerp(m_default, 1, Math.Max(0, value));

    public void Reset() => model.Sheen = m_default;
}
