namespace OVMod;

/// <summary>Places the models that a dialog shows: far away from the scene, in front of a camera of their own.</summary>
internal static class ModelStage
{
    private static readonly Vector3 s_place = new(100, 0, 100);

    public static void Put(Node? group, Vector3 offset = default)
    {
        if (!group.Alive())
            return;
        group.SetParent(null);
        group.Scale = Vector3.One;
        group.Position = s_place + offset;
        group.Jump();
    }

    public static Node Mount(Node model, Node place)
    {
        model.Attach(place);
        model.SetLayer(place.Layer);
        return model;
    }
}
