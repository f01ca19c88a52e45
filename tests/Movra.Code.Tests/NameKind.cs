namespace Movra.Code.Tests;

/// <summary>The kind of thing that a text in the code is the name of.</summary>
internal enum NameKind
{
    Value,
    Written,
    Text,
    Table,
    FiredEvent,
    HandledEvent,
    Action,
    Child,
    CreatedObject,
    Screen,
    Sound,
    Sprite,
    Method,
    Field,
    Message,
    /// <summary>A name that only the same code uses.</summary>
    Private,
    /// <summary>A list in which names and values alternate.</summary>
    Pairs,
}
