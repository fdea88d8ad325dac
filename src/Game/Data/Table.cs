namespace OVMod.Data;

/// <summary>A table of the reference database as the table manager sees it.</summary>
public abstract class Table
{
    /// <summary>The SQL table, set at registration.</summary>
    public string TableName { get; set; } = "";

    /// <summary>Reads what the table keeps from the start; false stops the start-up.</summary>
    public virtual bool LoadFromSQL() => true;

    public virtual void Clear()
    {
    }

    /// <summary>Makes this table the one that look-ups use, unless there is one already.</summary>
    internal virtual void Attach()
    {
    }
}
