using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>SQL within one transaction; parameters are @0, @1, ...</summary>
internal sealed class Rows(SqliteConnection connection, SqliteTransaction transaction)
{
    private Action? _committed;

    /// <summary>Runs once all of the transaction is kept, and never if it fails.</summary>
    public void AfterCommit(Action work) => _committed += work;

    public void Commit()
    {
        transaction.Commit();
        _committed?.Invoke();
    }

    public int Run(string sql, params object?[] values)
    {
        using var command = Command(sql, values);
        return command.ExecuteNonQuery();
    }

    /// <summary>The first row's values; null without one.</summary>
    public object?[]? First(string sql, params object?[] values)
    {
        using var command = Command(sql, values);
        using var reader = command.ExecuteReader();
        if (!reader.Read())
            return null;
        var row = new object?[reader.FieldCount];
        for (var i = 0; i < row.Length; i++)
            row[i] = reader.IsDBNull(i) ? null : reader.GetValue(i);
        return row;
    }

    public T? Value<T>(string sql, params object?[] values) => First(sql, values) is { } row ? (T?)row[0] : default;

    private SqliteCommand Command(string sql, object?[] values)
    {
        var command = connection.CreateCommand();
        command.Transaction = transaction;
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue("@" + i, values[i] ?? DBNull.Value);
        return command;
    }
}
