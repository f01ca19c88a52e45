using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>
/// Runs transactions one after another. Before each one, it runs the scheduled jobs that are due. A timer runs them
/// when there are no requests.
/// </summary>
internal sealed class TransactionRunner : IDisposable
{
    private const long RetryDelay = 3600, RetryDelayOnFullDisk = 60;
    private const int MaxTransactionsInLog = 250;

    // The longest time without a timer call. Timers don't count the time during which the computer sleeps.
    private static readonly TimeSpan s_maxWait = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan s_maxLogAge = TimeSpan.FromMinutes(5);

    private readonly Lock _lock = new();
    private readonly Database _database;
    private readonly TransactionServices _services;
    private readonly TimeProvider _clock;
    private readonly ITimer _timer;
    private (string Kind, string Key, long Time)? _nextJob;
    private DateTimeOffset _lastCheckpoint;
    private int _transactionsInLog;
    private bool _isDisposed;

    public TransactionRunner(Database database, TransactionServices services)
    {
        (_database, _services, _clock) = (database, services, services.Clock);
        _timer = _clock.CreateTimer(_ => OnTimer(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public T Run<T>(Func<Transaction, T> work)
    {
        lock (_lock)
        {
            ObjectDisposedException.ThrowIf(_isDisposed, this);
            var now = _clock.GetUtcNow().ToUnixTimeSeconds();
            try
            {
                RunScheduledJobs(now);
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
            _isDisposed = true;
            _timer.Dispose();
            _database.Dispose();
        }
    }

    private T Run<T>(long now, Func<Transaction, T> work) => _database.InTransaction(sql =>
    {
        var tx = new Transaction(sql, _services, now);
        var result = work(tx);
        tx.SaveChanges();
        var next = tx.Scheduler.Next();
        sql.AfterCommit(() => _nextJob = next);
        return result;
    });

    private void RunScheduledJobs(long now)
    {
        while (_nextJob is var (kind, key, time) && time <= now)
        {
            try
            {
                // Runs the job unless another server with the same database has already done so.
                Run(time, tx => tx.Scheduler.TimeOf(kind, key) == time && Scheduler.Run(tx, kind, key));
            }
            catch (Exception exception)
            {
                var delay = exception is SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL }
                    ? RetryDelayOnFullDisk
                    : RetryDelay;
                _services.Log.LogError(exception, "The scheduled job {Kind} for {Key} failed and will be repeated in {Delay} seconds", kind, key, delay);
                Run(now, tx => tx.Scheduler.Schedule(kind, key, now + delay));
            }
            CheckpointIfDue();
        }
    }

    /// <summary>Called after each transaction. Writes the log to the database file from time to time.</summary>
    private void CheckpointIfDue()
    {
        var now = _clock.GetUtcNow();
        if (++_transactionsInLog < MaxTransactionsInLog && now - _lastCheckpoint < s_maxLogAge)
            return;
        (_transactionsInLog, _lastCheckpoint) = (0, now);
        try
        {
            _database.Checkpoint();
        }
        catch (SqliteException exception)
        {
            _services.Log.LogWarning("The log can't be written to the database file: {Fault}", exception.Message);
        }
    }

    private void SetTimer()
    {
        var wait = _nextJob is { } next
            ? DateTimeOffset.FromUnixTimeSeconds(next.Time) - _clock.GetUtcNow()
            : s_maxWait;
        _timer.Change(TimeSpan.FromTicks(Math.Clamp(wait.Ticks, TimeSpan.TicksPerMillisecond, s_maxWait.Ticks)),
            s_maxWait);
    }

    private void OnTimer()
    {
        lock (_lock)
        {
            if (_isDisposed)
                return;
            try
            {
                RunScheduledJobs(_clock.GetUtcNow().ToUnixTimeSeconds());
                CheckpointIfDue();
                SetTimer();
            }
            catch (Exception exception)
            {
                _services.Log.LogError(exception, "The scheduled jobs can't be run");
            }
        }
    }
}
