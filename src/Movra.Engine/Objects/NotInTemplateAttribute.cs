namespace Movra.Engine;

/// <summary>
/// Marks a public field or property that templates can't set and that isn't copied when an object is cloned.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotInTemplateAttribute : Attribute;
