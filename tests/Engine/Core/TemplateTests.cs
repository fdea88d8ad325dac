/*
 * Compiles small markup files held in memory and checks the nodes and components that come out, or
 * the faults that are told. MarkupReader reads "main" and puts in the fragments it uses, then
 * TemplateCompiler turns the element into a template that can be instantiated. Both add to one
 * list of faults. The constructor registers the component types of this assembly, without which
 * names such as Lamp could not be found.
 */
using OVMod.Engine;
using OVMod.Engine.Templates;

namespace OVMod.Tests.Engine.Core;


/// <summary>
/// Offers the tests many kinds of value to set from markup: number, enum, colour, array, list of
/// objects, references to a node or a component, and operations.
/// </summary>
public class Lamp : Component
{
    public enum Mood { Calm, Loud }

    public sealed class Step
    {
        public float Seconds;
        public Node? Where;
    }

    private readonly List<string> m_calls = [];
    /// <summary>
    /// Markup sets it as "power", though it is private and has a prefix. The start value 1 stands
    /// for "not set yet" in OnCreate below.
    /// </summary>
    private float m_power = 1;

    public float Power => m_power;
    public Mood Now;
    public Color Tint;
    public int[] Numbers = [];
    public List<Step> Steps = [];
    public Lamp? Other;
    public Node? Place;
    public Handlers OnPress { get; } = new();
    public IReadOnlyList<string> Calls => m_calls;
    public bool SawValuesAtCreation;

    /// <summary>
    /// True only if the value from markup was there before the hook ran; a lamp given the power 1
    /// would not show it.
    /// </summary>
    protected override void OnCreate() => SawValuesAtCreation = m_power != 1;
    /// <summary>
    /// Called by its name in an onPress text, not from code.
    /// </summary>
    private void Pressed(string what) => m_calls.Add(what);
}

public class TemplateTests
{
    public TemplateTests()
    {
        Loop.Reset();
        ComponentTypes.Add(typeof(Lamp).Assembly);
    }

    /// <summary>
    /// Returns null if "main" cannot be read, with the reason in the faults. A name missing from
    /// the dictionary gives the reader null, which it tells as a fault.
    /// </summary>
    private static NodeTemplate? Compile(Dictionary<string, string> files, out List<TemplateFault> faults)
    {
        var reader = new MarkupReader(files.GetValueOrDefault);
        var element = reader.Read("main");
        faults = reader.Faults;
        return element == null ? null : TemplateCompiler.Compile("main", element, faults);
    }

    /// <summary>
    /// The knob is used twice, so "#Core" and "#Mark" exist twice and must be found within their
    /// own instance. "Pressed" without a target goes up to the lamp of the screen, "#.Pressed" to
    /// the knob's own.
    /// </summary>
    private static readonly Dictionary<string, string> s_files = new()
    {
        ["main"] = """
            <Screen is="Lamp" power="3">
              <Use file="knob" name="Left" label="a" pos="1,2"><Extra/></Use>
              <Use file="knob" name="Right" label="b" other="#Left/Core" active="false"/>
              <Repeat times="2"><Row name="Row{i}"/></Repeat>
            </Screen>
            """,
        ["knob"] = """
            <Fragment label="" other="">
              <Knob>
                <Core>
                  <C type="Lamp" power="0.5" now="loud" tint="#FF8000" numbers="1,2,3" place="#Mark" other="{other}" onPress="Pressed({label});#.Pressed(own)">
                    <steps><Step seconds="1.5" where="#Core"/><Step seconds="2"/></steps>
                  </C>
                </Core>
                <Mark><Slot/></Mark>
              </Knob>
            </Fragment>
            """,
    };

    [Fact]
    public void Fragments_values_references_and_operations_arrive_in_every_instance()
    {
        var template = Compile(s_files, out var faults)!;
        Assert.Empty(faults);
        var screen = template.Instantiate();
        Assert.Equal(["Left", "Right", "Row0", "Row1"], screen.Children.Select(c => c.Name));
        Lamp left = screen.Find("Left/Core")!.Get<Lamp>()!, right = screen.Find("Right/Core")!.Get<Lamp>()!;
        Assert.True(left.SawValuesAtCreation);
        // The right knob is inactive, so its lamp has its values but has not been created yet.
        Assert.False(right.SawValuesAtCreation);
        Assert.Equal((0.5f, Lamp.Mood.Loud, 1.5f, 2), (left.Power, left.Now, left.Steps[0].Seconds, left.Steps.Count));
        Assert.Equal([1, 2, 3], left.Numbers);
        // The hexadecimal 80 is 128 of 255.
        Assert.Equal(new Color(1, 128 / 255f, 0), left.Tint);
        Assert.Same(screen.Find("Left/Mark"), left.Place);
        Assert.Same(screen.Find("Right/Mark"), right.Place);
        // "#Left/Core" was written in main and is looked up from there, although the fragment
        // hands it on.
        Assert.Same(left, right.Other);
        // What stands inside the Use goes where the fragment has its Slot.
        Assert.NotNull(screen.Find("Left/Mark/Extra"));
        Assert.Equal(new Vector3(1, 2, 0), screen.Find("Left")!.Position);

        left.OnPress.Call();
        Assert.Equal(["a"], screen.Get<Lamp>()!.Calls);
        Assert.Equal(["own"], left.Calls);

        var copy = screen.Find("Right")!.Clone();
        copy.SetActive(true);
        var copied = copy.Find("Core")!.Get<Lamp>()!;
        // A reference that leads out of the copied tree stays as it is, while one inside it leads
        // to the copy's own node. Arrays are copied, so a change in one does not reach the other.
        Assert.Same(left, copied.Other);
        Assert.Same(copy.Find("Mark"), copied.Place);
        Assert.NotSame(right.Numbers, copied.Numbers);

        // A copy of a copy, and of a part of it. The inner loop takes both away from the object that the outer one goes through.
        var second = copy.Clone();
        second.Find("Core")!.Clone();
        var seen = 0;
        foreach (var lamp in second.EachBelow<Lamp>(inactiveToo: true))
        {
            seen++;
            Assert.Same(left, lamp.Other);
            Assert.Same(second.Find("Mark"), lamp.Place);
            foreach (var other in second.EachBelow<Lamp>(inactiveToo: true))
                other.Node.SetParent(null);
        }
        // The copy of Core stands beside the first, which makes two. Both are still visited,
        // though the first round has already taken them out of the tree.
        Assert.Equal(2, seen);
    }

    [Fact]
    public void A_tree_written_out_for_a_bundle_reads_back_the_same()
    {
        var reader = new MarkupReader(s_files.GetValueOrDefault);
        var xml = reader.Read("main")!.ToXml();
        // Only the written tree is given, without the knob, so the fragments must already be part
        // of it.
        var template = Compile(new() { ["main"] = xml }, out var faults)!;
        Assert.Empty(faults);
        var screen = template.Instantiate();
        // There are two nodes named Mark in the one tree now; the reference must still find the
        // one of its own knob.
        Assert.Same(screen.Find("Right/Mark"), screen.Find("Right/Core")!.Get<Lamp>()!.Place);
    }

    [Theory]
    [InlineData("<A>\n<B><C type=\"Lmp\"/></B></A>", 2, "no component \"Lmp\"")]
    [InlineData("<A>\n<B is=\"Lamp\" glow=\"3\"/></A>", 2, "\"glow\"")]
    [InlineData("<A>\n<B is=\"Lamp\" power=\"much\"/></A>", 2, "\"much\"")]
    [InlineData("<A>\n<B is=\"Lamp\" now=\"1\"/></A>", 2, "\"1\"")] // a number is not the name of a mood, nor of a key
    [InlineData("<A>\n<B is=\"Lamp\" place=\"#Nowhere\"/></A>", 2, "#Nowhere")]
    [InlineData("<A>\n<B is=\"Lamp\" onPress=\"Explode\"/></A>", 2, "Explode")]
    [InlineData("<A>\n<Use file=\"none\"/></A>", 2, "none")]
    [InlineData("<A>\n<B></A>", 2, "")]
    [InlineData("<A>\n<Use file=\"shared\" where=\"#Nowhere\"/></A>", 2, "#Nowhere")] // given to a fragment
    [InlineData("<A>\n<Use file=\"outer\" at=\"#Nowhere\"/></A>", 2, "#Nowhere")] // and passed on by that
    [InlineData("<A>\n<Use file=\"shared\" onPress=\"Explode\"/></A>", 2, "Explode")] // written on the fragment's object
    public void A_broken_name_is_told_with_file_and_line(string xml, int line, string says)
    {
        Compile(new()
        {
            ["main"] = xml,
            ["shared"] = "<Fragment where=\"\">\n\n<B is=\"Lamp\" place=\"{where}\"/></Fragment>",
            ["outer"] = "<Fragment at=\"\">\n\n\n<Use file=\"shared\" where=\"{at}\"/></Fragment>",
        }, out var faults);
        // One mistake must give one fault, without others following from it.
        var fault = Assert.Single(faults);
        Assert.Equal(("main", line), (fault.File, fault.Line));
        Assert.Contains(says, fault.Message);
    }

    [Fact]
    public void Scene_roots_are_roots_when_they_wake()
    {
        var template = Compile(new() { ["main"] = "<Scene><One is=\"RootSeer\"/><Two/></Scene>" }, out _)!;
        Scenes.Register("S", () => new TemplateScene(() => template));
        Scenes.Load("S");
        Loop.Frame();
        // The Scene element makes no node of its own; its children are the roots.
        Assert.Equal(["One", "Two"], Loop.Roots.Select(r => r.Name));
        Assert.True(Loop.Find("One")!.Get<RootSeer>()!.WasRoot);
    }
}

public class RootSeer : Component
{
    public bool WasRoot { get; private set; }
    /// <summary>
    /// Taken down at creation, because a later look could not tell whether the node was moved out
    /// of a parent after it woke.
    /// </summary>
    protected override void OnCreate() => WasRoot = Node.Parent == null;
}
