using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>
/// Runs one turn after another. What the agenda has for earlier times comes before each, and by a timer when nobody
/// asks.
/// </summary>
internal sealed class TransactionRunner : IDisposable
{
    private const long PutOff = 3600;
    private const int MaxInLog = 250;

    // A timer doesn't count the time in which the machine sleeps.
    private static readonly TimeSpan s_maxWait = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan s_maxLogAge = TimeSpan.FromMinutes(5);

    private readonly Lock _lock = new();
    private readonly Database _database;
    private readonly ActionServices _services;
    private readonly TimeProvider _clock;
    private readonly ITimer _timer;
    private (string Kind, string Key, long Time)? _next;
    private DateTimeOffset _folded;
    private int _inLog;
    private bool _isClosed;

    public TransactionRunner(Database database, ActionServices services)
    {
        (_database, _services, _clock) = (database, services, services.Clock);
        _timer = _clock.CreateTimer(_ => OnTimer(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public T Run<T>(Func<Transaction, T> work)
    {
        lock (_lock)
        {
            ObjectDisposedException.ThrowIf(_isClosed, this);
            var now = _clock.GetUtcNow().ToUnixTimeSeconds();
            try
            {
                RunDue(now);
                return Run(now, work);
            }
            finally
            {
                CheckpointIfDue();
                SetTimer();
            }
        }
    }

    public void Run(Action<Transaction> work) => Run(tx =>
    {
        work(tx);
        return true;
    });

    public void Dispose()
    {
        lock (_lock)
        {
            _isClosed = true;
            _timer.Dispose();
            _database.Dispose();
        }
    }

    private T Run<T>(long now, Func<Transaction, T> work) => _database.InTransaction(sql =>
    {
        var tx = new Transaction(sql, _services, now);
        var result = work(tx);
        tx.Finish();
        var next = tx.Scheduler.Next();
        sql.AfterCommit(() => _next = next);
        return result;
    });

    private void RunDue(long now)
    {
        while (_next is var (kind, key, time) && time <= now)
        {
            try
            {
                // Another server of the same players may have seen to it.
                Run(time, tx => tx.Scheduler.TimeOf(kind, key) == time && Scheduler.Run(tx, kind, key));
            }
            catch (Exception fault)
            {
                _services.Log.LogError(fault, "{Kind} of {Key} failed and is put off", kind, key);
                Run(now, tx => tx.Scheduler.Schedule(kind, key, now + PutOff));
            }
            CheckpointIfDue();
        }
    }

    /// <summary>Comes after each turn, and does it now and then.</summary>
    private void CheckpointIfDue()
    {
        var now = _clock.GetUtcNow();
        if (++_inLog < MaxInLog && now - _folded < s_maxLogAge)
            return;
        (_inLog, _folded) = (0, now);
        try
        {
            _database.Checkpoint();
        }
        catch (SqliteException fault)
        {
            _services.Log.LogWarning("The players' log can't be brought into their file: {Fault}", fault.Message);
        }
    }

    private void SetTimer()
    {
        var wait = _next is { } next
            ? DateTimeOffset.FromUnixTimeSeconds(next.Time) - _clock.GetUtcNow()
            : s_maxWait;
        _timer.Change(TimeSpan.FromTicks(Math.Clamp(wait.Ticks, TimeSpan.TicksPerMillisecond, s_maxWait.Ticks)),
            s_maxWait);
    }

    private void OnTimer()
    {
        lock (_lock)
        {
            if (_isClosed)
                return;
            try
            {
                RunDue(_clock.GetUtcNow().ToUnixTimeSeconds());
                CheckpointIfDue();
                SetTimer();
            }
            catch (Exception fault)
            {
                _services.Log.LogError(fault, "The agenda can't be kept");
            }
        }
    }
}
