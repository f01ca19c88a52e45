using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A tree that belongs to no player and needs no table of its own, like a kingdom's notice; empty until it is written.
/// </summary>
internal sealed class Fact : ISaved
{
    private readonly Rows _rows;
    private readonly string _key;
    private readonly string _stored;

    public Fact(Rows rows, string key)
    {
        (_rows, _key) = (rows, key);
        _stored = rows.Value<string>("SELECT value FROM facts WHERE key = @0", key) ?? "{}";
        Tree = Rows.Tree(_stored);
    }

    public JsonObject Tree { get; }

    public void Save()
    {
        if (Tree.ToJsonString() is var now && now != _stored)
            _rows.Run("INSERT OR REPLACE INTO facts VALUES (@0, @1)", _key, now);
    }
}
