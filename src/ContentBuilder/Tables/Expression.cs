namespace OVMod.ContentBuilder.Tables;

/// <summary>A value that is computed when it is needed: a number (double), a text, or a line of a list.</summary>
public delegate object Expression(Scope scope);
