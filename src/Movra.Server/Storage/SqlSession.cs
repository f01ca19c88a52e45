using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>Runs SQL within one transaction. The parameters are @0, @1, ...</summary>
/// <param name="commands">The prepared commands, by their SQL.</param>
internal sealed class SqlSession(SqliteTransaction transaction, Dictionary<string, SqliteCommand> commands)
{
    private Action? _afterCommit;

    /// <summary>The id of the row inserted last.</summary>
    public long LastId => Value<long>("SELECT last_insert_rowid()");

    /// <summary>Parses a column that contains a JSON object.</summary>
    public static JsonObject ParseJson(object? column) => JsonNode.Parse((string)column!)!.AsObject();

    /// <summary>Runs the work after the transaction has been saved, or never if it fails.</summary>
    public void AfterCommit(Action work) => _afterCommit += work;

    public void Commit()
    {
        transaction.Commit();
        _afterCommit?.Invoke();
    }

    public int Run(string sql, params object?[] values) => Command(sql, values).ExecuteNonQuery();

    /// <summary>Returns the values of the first row; null if there is no row.</summary>
    public object?[]? First(string sql, params object?[] values)
    {
        using var reader = Command(sql, values).ExecuteReader();
        return reader.Read() ? ValuesOf(reader) : null;
    }

    public List<object?[]> All(string sql, params object?[] values)
    {
        using var reader = Command(sql, values).ExecuteReader();
        var rows = new List<object?[]>();
        while (reader.Read())
            rows.Add(ValuesOf(reader));
        return rows;
    }

    /// <summary>Returns the first column of the first row. Integers have the type <see langword="long"/>.</summary>
    public T? Value<T>(string sql, params object?[] values) =>
        First(sql, values) is [{ } value, ..] ? (T)value : default;

    public List<T> Column<T>(string sql, params object?[] values) => All(sql, values).ConvertAll(row => (T)row[0]!);

    private static object?[] ValuesOf(SqliteDataReader reader)
    {
        var row = new object?[reader.FieldCount];
        for (var i = 0; i < row.Length; i++)
            row[i] = reader.IsDBNull(i) ? null : reader.GetValue(i);
        return row;
    }

    private SqliteCommand Command(string sql, object?[] values)
    {
        if (!commands.TryGetValue(sql, out var command))
            commands[sql] = command = new SqliteCommand(sql, transaction.Connection);
        command.Transaction = transaction;
        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue(
                "@" + i, values[i] is JsonObject tree ? tree.ToJsonString() : values[i] ?? DBNull.Value);
        return command;
    }
}
