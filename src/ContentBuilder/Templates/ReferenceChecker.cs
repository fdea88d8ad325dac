using OVMod.Engine.Content;
using OVMod.Engine.Templates;

namespace OVMod.ContentBuilder.Templates;

/// <summary>Looks up every name in every template: components, fields, objects, operations and assets.</summary>
public sealed class ReferenceChecker : IChecker
{
    public void Check(CheckContext context)
    {
        ComponentTypes.Add(typeof(OVMod.Data.TableManager).Assembly);
        TemplateAssets.Use(context.Content);
        var files = new TemplateFiles(context.Sources);
        Parallel.ForEach(files.Templates, file =>
        {
            var faults = new List<TemplateFault>();
            if (files.Read(file, faults) is { } markup)
                TemplateCompiler.Compile(file, markup, faults, checkAssets: true);
            foreach (var fault in faults)
                context.Error(files.PathOf(fault.File), fault.Line, fault.Message);
        });
    }
}
