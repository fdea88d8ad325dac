namespace OVMod.Engine.Rendering;

/// <summary>A component that draws something. <see cref="Draw"/> is called once per picture while it is enabled.</summary>
public abstract class Drawable : Component
{
    internal int DrawIndex = -1;
    private ModelView? m_holder;
    private string m_joint = "";
    private int m_jointIndex;

    /// <summary>Where to draw on the model of a parent object: a joint or named point, such as a hand or a muzzle. Empty: at this object.</summary>
    public string Joint
    {
        get => m_joint;
        set => (m_joint, m_holder) = (value, null);
    }

    /// <summary>The matrix to draw with, between the last two ticks.</summary>
    protected Matrix4x4 Place
    {
        get
        {
            if (m_joint.Length == 0)
                return Node.Drawn;
            if (!m_holder.Alive() || m_holder.Model == null)
            {
                m_holder = Node.Parent?.GetAbove<ModelView>();
                m_jointIndex = m_holder?.Model?.JointIndex(m_joint) ?? -1;
                if (m_jointIndex < 0)
                    return Node.Drawn;
            }
            return Node.Local * m_holder!.Of(m_jointIndex);
        }
    }

    protected override void OnEnable() => Drawables.Add(this);
    protected override void OnDisable() => Drawables.Remove(this);

    /// <summary>Adds what this object shows to the render list.</summary>
    protected internal abstract void Draw(RenderList list);
}
