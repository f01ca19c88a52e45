namespace Movra.Engine.Templates;

/// <summary>What a text setting may name.</summary>
public enum ContentKind
{
    Sprite,
    Sound,
    Texture,
    Template,
}
