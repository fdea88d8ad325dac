/*
 * Turns what a template writes for a member into objects, in two steps: a plan holds the parsed
 * value, and Make yields the object for one TemplateInstance. Plans nest, so a list or record
 * passes Make and Preload on to the plans inside it. References to nodes and components are kept
 * as indices, which the instance resolves. Event bindings go another way: their Make yields null,
 * and Fill adds the calls to existing Handlers. The static helpers at the end turn text into plain
 * values.
 */
using System.Globalization;
using System.Reflection;

namespace OVMod.Engine.Templates;

/// <summary>
/// A value that a template gives to a member. Its text is parsed once; lists and records are created anew for each instance,
/// because code may change them.
/// </summary>
internal abstract class ValuePlan
{
    public abstract object? Make(TemplateInstance instance);

    /// <summary>Loads the assets that the value names.</summary>
    public virtual void Preload() { }

    /// <summary>
    /// Every instance gets the same object, so this suits values that nobody changes in place, such
    /// as numbers and strings.
    /// </summary>
    public sealed class Constant(object? value) : ValuePlan
    {
        public override object? Make(TemplateInstance instance) => value;
    }

    public sealed class Asset(Type type, AssetName name) : ValuePlan
    {
        private object? m_loaded;
        public override object? Make(TemplateInstance instance) => m_loaded ??= Assets.Load(type, name);

        public override void Preload()
        {
            // A missing asset is passed over here, so it only matters once Make loads it. m_loaded
            // is set before the nested template preloads, so a chain of templates that leads back
            // to this plan ends here.
            if (m_loaded == null && Assets.Exists(type, name))
                ((m_loaded = Assets.Load(type, name)) as NodeTemplate)?.Preload();
        }
    }

    /// <summary>
    /// The index counts through the whole template, even for a copy of one object. A slot that is
    /// not yet Set gives null, so the nodes must be made first.
    /// </summary>
    public sealed class NodeAt(int index) : ValuePlan
    {
        public override object? Make(TemplateInstance instance) => instance.NodeAt(index);
    }

    public sealed class ComponentAt(int index) : ValuePlan
    {
        public override object? Make(TemplateInstance instance) => instance.ComponentAt(index);
    }

    public sealed class Many(Type list, Type item, ValuePlan[] items) : ValuePlan
    {
        public override object Make(TemplateInstance instance)
        {
            var array = Array.CreateInstance(item, items.Length);
            for (var i = 0; i < items.Length; i++)
                array.SetValue(items[i].Make(instance), i);
            // As the variable's type is Array, it is passed as one constructor argument, not
            // spread out into its items; List<T> then copies from it.
            return list.IsArray ? array : Activator.CreateInstance(list, array)!;
        }

        public override void Preload() => Array.ForEach(items, static value => value.Preload());
    }

    public sealed class Record(Type type, List<(Member Member, ValuePlan Value)> members) : ValuePlan
    {
        public override object Make(TemplateInstance instance)
        {
            // A struct is boxed once here, so that each Set works on the same box. Members not
            // listed keep what the constructor gave them.
            var record = Activator.CreateInstance(type)!;
            foreach ((var member, var value) in members)
                member.Set(record, value.Make(instance));
            return record;
        }

        public override void Preload() => members.ForEach(static member => member.Value.Preload());
    }

    /// <summary>Methods for a control's event. They are added to the member's <see cref="Handlers"/>, which stays the same object.</summary>
    public sealed class Binding(List<(int Component, MethodInfo? Operation, string Name, string? Argument)> calls, int node) : ValuePlan
    {
        public override object? Make(TemplateInstance instance) => null;

        public void Fill(Handlers handlers, TemplateInstance instance)
        {
            foreach ((var component, var operation, var name, var argument) in calls)
            {
                // Without an operation, the name is looked up from the node at run time and the
                // component index is not used.
                if (operation == null)
                    handlers.BindUpwards(instance.NodeAt(node), name, argument);
                else
                    handlers.Bind(instance.ComponentAt(component), operation, argument);
            }
        }
    }

    /// <summary>The item type of an array or a list, else null.</summary>
    public static Type? ItemOf(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    /// <summary>Parses numbers, texts, enumerations, vectors, rotations (in degrees) and colours.</summary>
    public static object ParsePlain(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text.Replace("\\n", "\n");
        if (type == typeof(bool))
            return bool.Parse(text);
        // Enum.Parse would accept "7" even if no name has that value, so a leading digit is
        // refused.
        if (type.IsEnum)
            return text is [>= '0' and <= '9', ..] ? throw new FormatException($"a {type.Name} is written by its name") : Enum.Parse(type, text, true);
        if (type == typeof(Color))
            return Color.Parse(text);
        if (type == typeof(Vector2))
            return Vector(text, 2) is var v ? new Vector2(v.X, v.Y) : default;
        if (type == typeof(Vector3))
            return Vector(text, 3) is var w ? new Vector3(w.X, w.Y, w.Z) : default;
        if (type == typeof(Vector4))
            return Vector(text, 4);
        if (type == typeof(Quaternion))
            return Vector(text, 3) is var d ? Angles.FromEuler(d.X, d.Y, d.Z) : default;
        // Strings, booleans and enumerations are IConvertible too, so they must be handled before
        // this.
        if (typeof(IConvertible).IsAssignableFrom(type))
            return Convert.ChangeType(text.Trim(), type, CultureInfo.InvariantCulture);
        throw new FormatException($"a {type.Name} cannot be written as text");
    }

    /// <summary>Comma-separated numbers; a single one stands for all.</summary>
    public static Vector4 Vector(string text, int count)
    {
        var parts = text.Split(',');
        if (parts.Length != count && parts.Length != 1)
            throw new FormatException($"\"{text}\" is not {count} numbers");
        Span<float> n = stackalloc float[4];
        // With a count of 3, "2" gives 2, 2, 2, while "1,2" has already thrown.
        for (var i = 0; i < count; i++)
            n[i] = float.Parse(parts[Math.Min(i, parts.Length - 1)], CultureInfo.InvariantCulture);
        return new Vector4(n[0], n[1], n[2], n[3]);
    }
}
