namespace Movra.Engine.Templates;

/// <summary>The kinds of content that a string setting can refer to by name.</summary>
public enum ContentKind
{
    Sprite,
    Sound,
    Texture,
    Template,
}
