/*
 * Turns a Markup tree into a NodeTemplate in two passes, and adds what it finds wrong to the
 * caller's fault list, so that one run can report many faults. AddNodes walks the tree, parents
 * first, and lays down the flat lists of nodes and components that value plans address by index.
 * AddValues then turns the attributes and nested elements of each object into value plans through
 * Value and Nested, with Reference and Bind for links between objects. The second pass must wait
 * for the first, since a link may point to an object further down the file.
 */
using System.Reflection;

namespace OVMod.Engine.Templates;

/// <summary>Turns a file with its fragments inserted into a template, and reports every name in it that does not exist.</summary>
public sealed class TemplateCompiler
{
    /// <summary>
    /// The caller's own list. Faults go straight into it, as Compile returns only the template.
    /// </summary>
    private readonly List<TemplateFault> m_faults;
    private readonly bool m_checkAssets;
    private readonly Func<string, string, bool>? m_exists;
    private readonly NodeTemplate m_template;
    /// <summary>
    /// Holds objects only, not C elements or the records inside them. Locate relies on this to pass
    /// over elements that have no node.
    /// </summary>
    private readonly Dictionary<Markup, int> m_nodes = [];

    private TemplateCompiler(string name, List<TemplateFault> faults, bool checkAssets, Func<string, string, bool>? exists)
    {
        m_template = new NodeTemplate(name);
        m_faults = faults;
        m_checkAssets = checkAssets;
        m_exists = exists;
    }

    /// <param name="exists">Tells whether there is something of a kind (see <see cref="NamesAttribute"/>) and a name; null checks no such names</param>
    public static NodeTemplate Compile(string name, Markup root, List<TemplateFault> faults, bool checkAssets = false, Func<string, string, bool>? exists = null)
    {
        var compiler = new TemplateCompiler(name, faults, checkAssets, exists);
        compiler.AddNodes(root, -1);
        // Starts only when the component ranges and parents of the whole tree are known, because
        // Reference and FindOperation read them.
        foreach ((var element, var index) in compiler.m_nodes)
            compiler.AddValues(element, index);
        return compiler.m_template;
    }

    private static bool IsComponent(Markup element) => element.Name == "C";
    /// <summary>
    /// A name attribute hides the element's own name: a Box named "Left" is found as #Left and not
    /// as #Box.
    /// </summary>
    private static string NameOf(Markup element) => element["name"] ?? element.Name;

    private void AddNodes(Markup element, int parent)
    {
        var index = m_template.Nodes.Count;
        // FirstComponent is set even for an object without components, because EndOfComponents
        // reads it from the next object to learn where a subtree's components stop.
        var plan = new NodePlan { Name = NameOf(element), Parent = parent, FirstComponent = m_template.Components.Count };
        m_template.Nodes.Add(plan);
        if (parent >= 0)
            m_template.Nodes[parent].ChildCount++;
        m_nodes[element] = index;
        foreach ((var name, var value) in element.Attributes)
        {
            try
            {
                switch (name)
                {
                    case "pos":
                        // Two numbers are enough for a position: "3,4" has one comma and is read
                        // as "3,4,0".
                        plan.Position = (Vector3)ValuePlan.ParsePlain(typeof(Vector3), value.Count(c => c == ',') == 1 ? value + ",0" : value);
                        break;
                    case "rot":
                        plan.Rotation = (Quaternion)ValuePlan.ParsePlain(typeof(Quaternion), value);
                        break;
                    case "scale":
                        plan.Scale = (Vector3)ValuePlan.ParsePlain(typeof(Vector3), value);
                        break;
                    case "active":
                        plan.Active = bool.Parse(value);
                        break;
                    case "layer":
                        // An unknown name only adds a fault here; the index is looked up all the
                        // same.
                        CheckNames(element, "layer", value);
                        plan.Layer = Layers.Index(value);
                        break;
                }
            }
            catch (FormatException e)
            {
                // Passing the value puts the fault where a fragment was given it. The plan keeps
                // its default, and the other attributes are still read.
                m_faults.Add(element.Fault($"{name}: {e.Message}", value));
            }
        }
        // Components are added in a fixed order: the types in "is", then the C elements, then
        // implied ones. AddValues counts on it to match C elements with their plans.
        foreach (var type in element["is"]?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [])
            AddComponent(element, type, index);
        foreach (var child in element.Children)
        {
            if (!IsComponent(child))
                continue;
            if (child["type"] is { } type)
                AddComponent(child, type, index);
            else
                m_faults.Add(child.Fault("C wants a type"));
        }
        foreach ((var name, _) in element.Attributes)
        {
            // Taker also sees components implied by earlier attributes, so two attributes of the
            // same component add it just once. An attribute that implies nothing is passed over
            // here and reported by AddValues.
            if (IsNodeAttribute(name) || Taker(index, name) != null)
                continue;
            if (ComponentTypes.ImpliedBy(name) is { } implied)
                m_template.Components.Add(new ComponentPlan(implied, index));
        }
        // Must be taken before the children are added, since their components follow in the same
        // list.
        plan.ComponentCount = m_template.Components.Count - plan.FirstComponent;
        foreach (var child in element.Children)
            if (!IsComponent(child))
                AddNodes(child, index);
        // By now everything below has been added, so the subtree is the range from index to End. A
        // root with two childless children gets End 3, and they get 2 and 3.
        plan.End = m_template.Nodes.Count;
    }

    /// <summary>
    /// These are used up by AddNodes. A new case in its switch needs its name here too, or the
    /// attribute is also offered to the components.
    /// </summary>
    private static bool IsNodeAttribute(string name) => name is "name" or "pos" or "rot" or "scale" or "active" or "layer" or "is";

    private void AddComponent(Markup element, string name, int node)
    {
        if (ComponentTypes.Find(name, out var fault) is { } type)
            m_template.Components.Add(new ComponentPlan(type, node));
        else
        {
            m_faults.Add(element.Fault(fault));
            // The placeholder keeps the number of components in step with the types written, which
            // AddValues needs for its counting.
            m_template.Components.Add(new ComponentPlan(typeof(MissingComponent), node));
        }
    }

    /// <summary>The first component of the object that has a member for the attribute.</summary>
    private ComponentPlan? Taker(int node, string attribute)
    {
        // Stops at the first component of another object instead of using ComponentCount, which is
        // not yet set when AddNodes calls this.
        for (var c = m_template.Nodes[node].FirstComponent; c < m_template.Components.Count && m_template.Components[c].Node == node; c++)
            if (Member.Find(m_template.Components[c].Type, attribute) != null)
                return m_template.Components[c];
        return null;
    }

    private void AddValues(Markup element, int index)
    {
        foreach ((var name, var value) in element.Attributes)
        {
            if (IsNodeAttribute(name))
                continue;
            if (Taker(index, name) is { } taker)
                AddValue(element, taker, name, value);
            else
                m_faults.Add(element.Fault($"nothing here has \"{name}\"", value));
        }
        // Index of the first C element's component. With FirstComponent 5 and is="A B", those two
        // hold 5 and 6, so the first C element has 7.
        var next = m_template.Nodes[index].FirstComponent + (element["is"]?.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length ?? 0);
        foreach (var child in element.Children)
        {
            // A C without a type got no component, so it must not move the counter.
            if (!IsComponent(child) || child["type"] == null)
                continue;
            var plan = m_template.Components[next++];
            // The unknown type is already reported; going on would add a fault for its attributes
            // as well.
            if (plan.Type == typeof(MissingComponent))
                continue;
            // Attributes on a C go to that component alone, even if an earlier one has a member of
            // the same name.
            foreach ((var name, var value) in child.Attributes)
                if (name != "type")
                    AddValue(child, plan, name, value);
            foreach (var inner in child.Children)
            {
                if (Member.Find(plan.Type, inner.Name) is not { CanSet: true } member)
                    m_faults.Add(inner.Fault($"{plan.Type.Name} has no \"{inner.Name}\""));
                else if (Nested(inner, member.Type, plan.Node) is { } value)
                    plan.Values.Add((member, value));
            }
        }
    }

    /// <summary>
    /// Handlers pass without a setter because instantiation gets the existing object and fills it
    /// in place.
    /// </summary>
    private void AddValue(Markup element, ComponentPlan plan, string name, string text)
    {
        if (Member.Find(plan.Type, name) is not { } member)
            m_faults.Add(element.Fault($"{plan.Type.Name} has no \"{name}\""));
        else if (!member.CanSet && member.Type != typeof(Handlers))
            m_faults.Add(element.Fault($"{plan.Type.Name}.{name} cannot be set"));
        else if (Value(element, member, text, plan) is { } value)
            plan.Values.Add((member, value));
    }

    /// <summary>A record, or a list of records, written as elements.</summary>
    private ValuePlan? Nested(Markup element, Type type, int node)
    {
        // In a list the names of the child elements do not matter, only their order. An item that
        // fails is left out, and later ones move up.
        if (ValuePlan.ItemOf(type) is { } item)
        {
            var items = new List<ValuePlan>();
            foreach (var child in element.Children)
                if (Nested(child, item, node) is { } value)
                    items.Add(value);
            return new ValuePlan.Many(type, item, [.. items]);
        }
        // An element with nothing but value="3" is read as plain text, unless the type has a
        // member called value. The ComponentPlan made here never enters the template; it only
        // carries the node from which references and operations are looked up.
        if (element["value"] is { } single && element.Attributes.Count == 1 && element.Children.Count == 0 && Member.Find(type, "value") == null)
            return Value(element, type, single, new ComponentPlan(typeof(MissingComponent), node));
        // A record must be creatable without arguments: a struct, or a class with a public
        // parameterless constructor.
        if (type.IsAbstract || (type.GetConstructor(Type.EmptyTypes) == null && !type.IsValueType))
        {
            m_faults.Add(element.Fault($"a {type.Name} cannot be written here"));
            return null;
        }
        var members = new List<(Member, ValuePlan)>();
        foreach ((var name, var text) in element.Attributes)
        {
            if (Member.Find(type, name) is not { CanSet: true } member)
                m_faults.Add(element.Fault($"{type.Name} has no \"{name}\""));
            else if (Value(element, member, text, new ComponentPlan(typeof(MissingComponent), node)) is { } value)
                members.Add((member, value));
        }
        foreach (var child in element.Children)
        {
            if (Member.Find(type, child.Name) is not { CanSet: true } member)
                m_faults.Add(child.Fault($"{type.Name} has no \"{child.Name}\""));
            else if (Nested(child, member.Type, node) is { } value)
                members.Add((member, value));
        }
        return new ValuePlan.Record(type, members);
    }

    private ValuePlan? Value(Markup element, Member member, string text, ComponentPlan plan)
    {
        if (member.Names is { } kind)
            CheckNames(element, kind, text);
        return Value(element, member.Type, text, plan);
    }

    private void CheckNames(Markup element, string kind, string text)
    {
        if (m_exists is null)
            return;
        // "a, b;;c" is checked as a, b and c. Each unknown name is a fault of its own, and the
        // value is still compiled.
        foreach (var name in text.Split([',', ';'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            if (!m_exists(kind, name))
                m_faults.Add(element.Fault($"there is no {name} in {kind}", name));
    }

    /// <summary>
    /// The order of the cases matters: special types come first, and what none of them takes is
    /// parsed as a constant. An interface counts as a reference only if the text starts with '#'.
    /// Null means that a fault was added and the caller leaves the value out.
    /// </summary>
    private ValuePlan? Value(Markup element, Type type, string text, ComponentPlan plan)
    {
        try
        {
            if (type == typeof(Handlers))
                return Bind(element, text, plan);
            if (type == typeof(Node) || typeof(Component).IsAssignableFrom(type) || (type.IsInterface && text.StartsWith('#')))
                return Reference(element, type, text, plan.Node);
            if (Assets.IsKind(type))
            {
                if (!AssetName.TryParse(text, out var asset))
                    throw new FormatException($"\"{text}\" is no bundle:name");
                if (m_checkAssets && !Assets.Exists(type, asset))
                    m_faults.Add(element.Fault($"no {type.Name} \"{asset}\"", text));
                return new ValuePlan.Asset(type, asset);
            }
            if (ValuePlan.ItemOf(type) is { } item)
            {
                // Vectors use commas themselves, so lists of them split only at semicolons:
                // "1,2;3,4" gives two Vector2 items, while "1,2,3" gives three whole numbers.
                var parts = text.Split(text.Contains(';') || item == typeof(Vector2) || item == typeof(Vector3) ? ';' : ',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
                var items = new List<ValuePlan>();
                // Each item goes through Value with its own catch, so a bad one is reported and
                // the rest stay.
                foreach (var part in parts)
                    if (Value(element, item, part, plan) is { } value)
                        items.Add(value);
                return new ValuePlan.Many(type, item, [.. items]);
            }
            return new ValuePlan.Constant(ValuePlan.ParsePlain(type, text));
        }
        catch (Exception e) when (e is FormatException or ArgumentException or OverflowException or InvalidCastException)
        {
            m_faults.Add(element.Fault($"\"{text}\" is no {type.Name}: {e.Message}", text));
            return null;
        }
    }

    private ValuePlan? Reference(Markup element, Type type, string text, int from)
    {
        // Caught in Value, which turns it into a fault with the place of the element.
        if (!text.StartsWith('#'))
            throw new FormatException("write a place in this file as #path");
        if (Locate(element, text[1..], from) is not { } index)
        {
            m_faults.Add(element.Fault($"no object \"{text}\"", text));
            return null;
        }
        if (type == typeof(Node))
            return new ValuePlan.NodeAt(index);
        var node = m_template.Nodes[index];
        // The first component that fits wins, in the order in which AddNodes added them.
        for (var c = node.FirstComponent; c < node.FirstComponent + node.ComponentCount; c++)
            if (type.IsAssignableFrom(m_template.Components[c].Type))
                return new ValuePlan.ComponentAt(c);
        m_faults.Add(element.Fault($"\"{text}\" has no {type.Name}", text));
        return null;
    }

    /// <summary>Looks inside the fragment that the reference stands in, then in the one round it, and so on.</summary>
    private int? Locate(Markup from, string path, int own)
    {
        if (path == ".")
            return own;
        for (var scope = from; scope != null; scope = scope.Parent)
        {
            // Only the outermost element of a fragment or of the whole file counts as a scope. The
            // latter is known by its parent, the reader's holder with an empty name, or by having
            // none.
            if (!scope.IsScope && scope.Parent is { Name.Length: > 0 })
                continue;
            // The reader's holder gets this far but has no node, so indexing m_nodes with it would
            // throw.
            if (!m_nodes.ContainsKey(scope))
                continue;
            // A bare "#" means the outermost object of the nearest scope.
            if (path.Length == 0)
                return m_nodes[scope];
            if (Find(scope, path) is { } found)
                return m_nodes[found];
            // Comes after the search below, so an inner object wins over a scope of the same name.
            if (NameOf(scope) == path)
                return m_nodes[scope];
        }
        return null;
    }

    /// <summary>
    /// Each step may skip levels: "A/B" finds A anywhere below, then B anywhere below that A. The
    /// first A found is final; no other is tried if it lacks B.
    /// </summary>
    private static Markup? Find(Markup at, string path)
    {
        var found = at;
        foreach (var name in path.Split('/'))
            if ((found = FindOne(found, name)) == null)
                return null;
        return found;
    }

    /// <summary>
    /// Direct children are checked before anything deeper, then each child's subtree in file order.
    /// </summary>
    private static Markup? FindOne(Markup at, string name)
    {
        foreach (var child in at.Children)
            if (!IsComponent(child) && NameOf(child) == name)
                return child;
        foreach (var child in at.Children)
            if (!IsComponent(child) && FindOne(child, name) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// "OnConfirm" is a method of the nearest component above the control, "#Box.OnConfirm" one of the object Box, "#.Hide"
    /// one of the control's own object. "^OnPicked" is looked up when the event comes, for rows that do not know their
    /// screen. "OnPicked(3)" passes an argument.
    /// </summary>
    private ValuePlan? Bind(Markup element, string text, ComponentPlan control)
    {
        var calls = new List<(int, MethodInfo?, string, string?)>();
        foreach (var call in text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var operation = call;
            string? argument = null;
            var open = call.IndexOf('(');
            // "OnPicked(3)" becomes OnPicked with argument "3". Empty brackets give an empty
            // argument, no brackets give null. Calls are split at semicolons first, so an argument
            // cannot contain one.
            if (open > 0 && call.EndsWith(')'))
                (operation, argument) = (call[..open], call[(open + 1)..^1]);
            if (operation.StartsWith('^'))
            {
                if (m_exists?.Invoke("operation", operation[1..]) == false)
                    m_faults.Add(element.Fault($"nobody has the operation \"{operation}\"", call));
                // Component -1 without a method marks a call whose target is not known at compile
                // time.
                calls.Add((-1, null, operation[1..], argument));
                continue;
            }
            var node = control.Node;
            var upwards = !operation.StartsWith('#');
            if (!upwards)
            {
                // The last dot parts the path from the operation: in "#Box.OnConfirm" it is at 4,
                // leaving "Box". A dot at 1, as in "#.Hide", means the control's own object. Dots
                // in an argument do no harm, as it is already cut off.
                var dot = operation.LastIndexOf('.');
                if (dot < 0 || (dot == 1 ? node : Locate(element, operation[1..dot], node)) is not { } located)
                {
                    m_faults.Add(element.Fault($"no object for \"{call}\"", call));
                    continue;
                }
                (node, operation) = (located, operation[(dot + 1)..]);
            }
            if (FindOperation(node, operation, upwards, control) is { } found)
                calls.Add((found.Component, found.Operation, operation, argument));
            else
                m_faults.Add(element.Fault($"nobody has the operation \"{operation}\"", call));
        }
        return new ValuePlan.Binding(calls, control.Node);
    }

    private (int Component, MethodInfo Operation)? FindOperation(int node, string name, bool upwards, ComponentPlan control)
    {
        // Upwards goes from the object through its parents until the root's parent, -1, ends the
        // loop. Otherwise the step sets -1 at once, and only the one object is searched.
        for (var at = node; at >= 0; at = upwards ? m_template.Nodes[at].Parent : -1)
        {
            var plan = m_template.Nodes[at];
            for (var c = plan.FirstComponent; c < plan.FirstComponent + plan.ComponentCount; c++)
            {
                // Keeps a control from being bound to its own method of that name. The comparison
                // is by reference, so the plans that Nested makes up match nothing and skip
                // nothing.
                if (upwards && m_template.Components[c] == control)
                    continue;
                if (Operations.Find(m_template.Components[c].Type, name) is { } operation)
                    return (c, operation);
            }
        }
        return null;
    }
}

/// <summary>Holds the place of a component whose class is missing, so that the rest of the file still works.</summary>
public sealed class MissingComponent : Component;
