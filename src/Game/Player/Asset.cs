namespace OVMod
{
    public interface IEquals
    {
        bool Equals(IEquals? other);
    }

    public interface IId
    {
        string iId();
    }

    public interface IType
    {
        string iType();
    }
}

namespace OVMod.Instance
{
    /// <summary>Anything that a player can own, or that is shown as a reward or a price.</summary>
    public abstract class Asset : IEquals, IId, IType
    {
        /// <summary>The key in every inventory.</summary>
        public string Id { get; set; } = "";

        public uint Count { get; set; }

        /// <summary>Whether the player has not looked at it yet.</summary>
        public bool IsNew { get; set; }

        public virtual bool Equals(IEquals? other) =>
            other is Asset asset && string.Equals(asset.Id, Id, StringComparison.OrdinalIgnoreCase);

        public virtual string iId() => Id;

        public virtual string iType() => Type;

        public abstract string Name { get; }

        public abstract string Type { get; }

        public abstract void Reset();
    }
}
