namespace Movra.Engine.Templates;

/// <summary>
/// Marks a string setting that contains the name of a piece of content, for example
/// <c>[NamesContent(ContentKind.Sprite)] public string Icon</c>. The packer then reports names that don't exist, with
/// file and line.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NamesContentAttribute(ContentKind kind) : Attribute
{
    public ContentKind Kind => kind;
}
