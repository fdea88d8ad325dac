namespace OVMod.Engine.Rendering;

/// <summary>A component that shows something. It is asked once a picture while it runs.</summary>
public abstract class Drawable : Component
{
    internal int DrawIndex = -1;
    private ModelView? _holder;
    private string _joint = "";
    private int _jointIndex;

    /// <summary>A joint or named point of the model above that this hangs on: a hand, a muzzle. Empty: its own object's place.</summary>
    public string Joint
    {
        get => _joint;
        set => (_joint, _holder) = (value, null);
    }

    /// <summary>Where to draw, between the last two ticks.</summary>
    protected Matrix4x4 Place
    {
        get
        {
            if (_joint.Length == 0)
                return Node.Drawn;
            if (!_holder.Alive() || _holder.Model == null)
            {
                _holder = Node.Parent?.GetAbove<ModelView>();
                _jointIndex = _holder?.Model?.JointIndex(_joint) ?? -1;
                if (_jointIndex < 0)
                    return Node.Drawn;
            }
            return Node.Local * _holder!.Of(_jointIndex);
        }
    }

    protected override void OnEnable() => Drawables.Add(this);
    protected override void OnDisable() => Drawables.Remove(this);

    /// <summary>Writes what is to be seen.</summary>
    protected internal abstract void Draw(RenderList list);
}
