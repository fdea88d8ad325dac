namespace OVMod.ContentBuilder.Tables;

/// <summary>A value that is worked out where it is needed: a number (double), a text, or a line of a list.</summary>
public delegate object Expression(Scope scope);
