/*
 * Scans the assembly by reflection on construction and binds each marked public static method to a
 * delegate, which Find then looks up.
 */
using System.Reflection;

namespace OVMod.Server.Requests;

/// <summary>All answers of the game API by verb and path.</summary>
public sealed class RequestTable
{
    public sealed record Entry(RequestAttribute Mark, Func<Call, byte[]> Run);

    private readonly Dictionary<(string Verb, string Path), Entry> m_entries = [];

    public RequestTable()
    {
        foreach (var method in typeof(RequestTable).Assembly.GetTypes().SelectMany(t => t.GetMethods(BindingFlags.Static | BindingFlags.Public)))
        {
            foreach (var mark in method.GetCustomAttributes<RequestAttribute>())
            {
                // Throws when a marked method's signature does not fit, so the mistake surfaces on
                // construction, not at the first request.
                var entry = new Entry(mark, method.CreateDelegate<Func<Call, byte[]>>());
                if (!m_entries.TryAdd((mark.Verb.ToString(), mark.Path), entry))
                    throw new InvalidOperationException($"{mark.Verb} {mark.Path} is answered twice");
            }
        }
    }

    /// <summary>
    /// The verb must equal the enum member's name, case included; an unknown pair gives null.
    /// </summary>
    public Entry? Find(string verb, string path) => m_entries.GetValueOrDefault((verb, path.Trim()));
}
