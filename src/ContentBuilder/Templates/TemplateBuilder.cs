/*
 * Makes one build step per template, which reads it through TemplateFiles, reports the faults and
 * writes the merged XML.
 */
using OVMod.Engine.Templates;

namespace OVMod.ContentBuilder.Templates;

/// <summary>Inserts the fragments into screens, scenes and other templates, and writes these to their bundles.</summary>
public sealed class TemplateBuilder : IBuilder
{
    public IEnumerable<BuildStep> Steps(Sources sources)
    {
        var files = new TemplateFiles(sources);
        // Every fragment is listed as an input of each step, whether or not the template uses it.
        return files.Templates.Select(file => new BuildStep("templates/" + file["content/".Length..^".xml".Length], [file, .. files.Fragments], output =>
        {
            var faults = new List<TemplateFault>();
            var markup = files.Read(file, faults);
            foreach (var fault in faults)
                output.Error(files.PathOf(fault.File), fault.Line, fault.Message);
            // Faults alone do not prevent writing; only a null result does.
            if (markup != null)
                output.Write(TemplateFiles.BundleOf(file), Path.GetFileName(file), markup.ToXml());
        }));
    }
}
