/// <summary>Something at which a guided attack can aim.</summary>
public interface ITarget
{
    void OnLockedByHolder(IHolder holder);

    void OnUnlockedByHolder(IHolder holder);

    bool IsHolding();
}

/// <summary>Something that has locked onto a target, and is told when the target is gone.</summary>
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
    /// <summary>Called for each target. Returns true to end the search.</summary>
    bool OnCheck(ISimpleTarget target, string tag);
}

/// <summary>Something whose destruction can be watched by one other object.</summary>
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
