using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Data that belongs to no player and needs no table of its own, such as a kingdom's notice. It is empty until
/// something is stored.
/// </summary>
internal sealed class WorldData : ISaveable
{
    private readonly SqlSession _sql;
    private readonly string _key;
    private readonly string _stored;

    public WorldData(SqlSession sql, string key)
    {
        (_sql, _key) = (sql, key);
        _stored = sql.Value<string>("SELECT value FROM facts WHERE key = @0", key) ?? "{}";
        Tree = SqlSession.ParseJson(_stored);
    }

    public JsonObject Tree { get; }

    public void Save()
    {
        if (Tree.ToJsonString() is var json && json != _stored)
            _sql.Run("INSERT OR REPLACE INTO facts VALUES (@0, @1)", _key, json);
    }
}
