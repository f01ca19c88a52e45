namespace Movra.Engine;

/// <summary>Keeps a public field or property out of templates and out of copies.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotInTemplateAttribute : Attribute;
