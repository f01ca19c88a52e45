namespace Movra.Code.Tests;

/// <summary>What a text is the name of.</summary>
internal enum NameKind
{
    Value,
    Written,
    Text,
    Table,
    Fired,
    Heard,
    Action,
    Child,
    Created,
    Screen,
    Sound,
    Sprite,
    Method,
    Field,
    Message,
    /// <summary>Nobody else reads it.</summary>
    Own,
    /// <summary>Names and values in turn.</summary>
    Pairs,
}
