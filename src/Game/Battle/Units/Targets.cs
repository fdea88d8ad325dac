/// <summary>Something that a guided attack can lock onto.</summary>
public interface ITarget
{
    void OnLockedByHolder(IHolder holder);

    void OnUnlockedByHolder(IHolder holder);

    bool IsHolding();
}

/// <summary>Holds a target, and is told when it goes.</summary>
public interface IHolder
{
    void OnInvalidateTarget(ITarget target);
}

public interface ISimpleTarget
{
    void RegisterSimpleChecker(ISimpleChecker checker);

    void OnSimpleChecked(string tag);
}

public interface ISimpleChecker
{
    /// <summary>Called for each target; true when it needs no further checks.</summary>
    bool OnCheck(ISimpleTarget target, string tag);
}

/// <summary>Something whose destruction one other thing watches.</summary>
public interface IDestroyTarget
{
    IDestroyChecker? GetDestroyChecker();

    void OnLockedByDestroyChecker(IDestroyChecker checker);

    void OnUnlockedByDestroyChecker(IDestroyChecker checker);

    bool IsAladyCheckingByDestroyChecker();
}

public interface IDestroyChecker
{
    void OnDestroyedTarget(IDestroyTarget target);
}
