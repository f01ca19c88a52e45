namespace Movra.Engine.Templates;

/// <summary>The kinds of content that a text setting can refer to.</summary>
public enum ContentKind
{
    Sprite,
    Sound,
    Texture,
    Template,
}
