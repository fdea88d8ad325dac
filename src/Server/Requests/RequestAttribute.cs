namespace OVMod.Server.Requests;

/// <summary>
/// Marks a static method of the form <c>byte[] Name(Call call)</c> as the answer to a verb and path of the game API.
/// It is found by this mark alone, wherever it stands. The answer's head record is named so that every refusal can be
/// answered with a whole one.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public abstract class RequestAttribute(EHttpVer verb, string path, Type answer) : Attribute
{
    public EHttpVer Verb { get; } = verb;
    public string Path { get; } = path.Trim();
    public Type Answer { get; } = answer;

    /// <summary>Answered without a session: the caller is not known yet.</summary>
    public bool Open { get; set; }
}

public sealed class RequestAttribute<TAnswer>(EHttpVer verb, string path) : RequestAttribute(verb, path, typeof(TAnswer))
    where TAnswer : struct;
