namespace Movra.Code.Tests;

/// <summary>What a string in the code is the name of.</summary>
internal enum NameKind
{
    /// <summary>The path or column of a value that is read.</summary>
    Value,
    /// <summary>The path or column of a value that is written.</summary>
    Written,
    /// <summary>The key of a text for players.</summary>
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
    /// <summary>A name that nothing else refers to, such as that of a timer.</summary>
    Private,
    /// <summary>A list of names and values in turn, such as "id", 5, "level", 2.</summary>
    Pairs,
}
