namespace Movra.Engine.Templates;

/// <summary>
/// Marks a text setting that names a piece of content, so that packing finds a name that doesn't exist, with file and
/// line:
/// <c>[NamesContent(ContentKind.Sprite)] public string Icon</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NamesContentAttribute(ContentKind kind) : Attribute
{
    public ContentKind Kind => kind;
}
