using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>
/// Runs one turn after another. What the agenda has for earlier times comes before each, and by a timer when nobody
/// asks.
/// </summary>
internal sealed class Turns : IDisposable
{
    private const long PutOff = 3600;
    private const int MostInLog = 250;

    // A timer doesn't count the time in which the machine sleeps.
    private static readonly TimeSpan s_longestWait = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan s_longestLog = TimeSpan.FromMinutes(5);

    private readonly Lock _alone = new();
    private readonly Database _database;
    private readonly ActionServices _services;
    private readonly TimeProvider _clock;
    private readonly ITimer _timer;
    private (string Kind, string Key, long Time)? _next;
    private DateTimeOffset _folded;
    private int _inLog;
    private bool _isClosed;

    public Turns(Database database, ActionServices services)
    {
        (_database, _services, _clock) = (database, services, services.Clock);
        _timer = _clock.CreateTimer(_ => OnTimer(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public T Run<T>(Func<Turn, T> work)
    {
        lock (_alone)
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
                FoldLog();
                SetTimer();
            }
        }
    }

    public void Run(Action<Turn> work) => Run(turn =>
    {
        work(turn);
        return true;
    });

    public void Dispose()
    {
        lock (_alone)
        {
            _isClosed = true;
            _timer.Dispose();
            _database.Dispose();
        }
    }

    private T Run<T>(long now, Func<Turn, T> work) => _database.InTransaction(rows =>
    {
        var turn = new Turn(rows, _services, now);
        var result = work(turn);
        turn.Finish();
        var next = turn.Agenda.Next();
        rows.AfterCommit(() => _next = next);
        return result;
    });

    private void RunDue(long now)
    {
        while (_next is var (kind, key, time) && time <= now)
        {
            try
            {
                // Another server of the same players may have seen to it.
                Run(time, turn => turn.Agenda.TimeOf(kind, key) == time && Agenda.Happen(turn, kind, key));
            }
            catch (Exception fault)
            {
                _services.Log.LogError(fault, "{Kind} of {Key} failed and is put off", kind, key);
                Run(now, turn => turn.Agenda.Set(kind, key, now + PutOff));
            }
            FoldLog();
        }
    }

    /// <summary>Comes after each turn, and does it now and then.</summary>
    private void FoldLog()
    {
        var now = _clock.GetUtcNow();
        if (++_inLog < MostInLog && now - _folded < s_longestLog)
            return;
        (_inLog, _folded) = (0, now);
        try
        {
            _database.FoldLog();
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
            : s_longestWait;
        _timer.Change(TimeSpan.FromTicks(Math.Clamp(wait.Ticks, TimeSpan.TicksPerMillisecond, s_longestWait.Ticks)),
            s_longestWait);
    }

    private void OnTimer()
    {
        lock (_alone)
        {
            if (_isClosed)
                return;
            try
            {
                RunDue(_clock.GetUtcNow().ToUnixTimeSeconds());
                FoldLog();
                SetTimer();
            }
            catch (Exception fault)
            {
                _services.Log.LogError(fault, "The agenda can't be kept");
            }
        }
    }
}
