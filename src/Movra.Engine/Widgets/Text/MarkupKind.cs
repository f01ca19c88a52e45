namespace Movra.Engine.Widgets;

internal enum MarkupKind
{
    None,
    Color,

    /// <summary>Ends the last colour or link.</summary>
    End,
    Bold,
    Underline,
    Strike,
    Sub,
    Sup,
    Link,
    LinkEnd,
}
