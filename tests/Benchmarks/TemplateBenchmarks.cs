/*
 * Compiles a small markup screen once, in the constructor, and then times only building its nodes
 * and destroying them again. Destroying belongs to the measured call, so that screens do not pile
 * up between runs.
 */
using BenchmarkDotNet.Attributes;
using OVMod.Engine.Templates;

namespace OVMod.Benchmarks;

/// <summary>Measures creating and removing a screen of 200 objects from a loaded template.</summary>
[MemoryDiagnoser]
public class TemplateBenchmarks
{
    private const string Screen = """
        <Screen is="Widget" width="1280" height="720">
          <Repeat times="66">
            <Row left="24" top="8" width="400" height="48">
              <Plate is="Sprite" width="400" height="48" color="#101A27" />
              <Mark is="Sprite Button" width="40" height="40" alpha="0.5" depth="2" />
            </Row>
          </Repeat>
          <Last /><End />
        </Screen>
        """;

    private readonly NodeTemplate m_template;

    public TemplateBenchmarks()
    {
        var reader = new MarkupReader(_ => Screen);
        m_template = TemplateCompiler.Compile("screen", reader.Read("screen")!, reader.Faults);
        // 66 repeats of a row with two children give 198 nodes; Last, End and the screen itself
        // make 201.
        if (reader.Faults.Count > 0 || m_template.Count != 201)
            throw new InvalidOperationException(string.Join('\n', reader.Faults));
    }

    [Benchmark]
    public void Instantiate() => m_template.Instantiate().DestroyNow();
}
