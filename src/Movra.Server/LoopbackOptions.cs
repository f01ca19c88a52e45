using System.Text.Json.Nodes;

namespace Movra.Server;

public sealed class LoopbackOptions
{
    /// <summary>0 takes a free one.</summary>
    public int Port { get; init; }

    /// <summary>
    /// As whom the computer's own guest signs in. If the players' file doesn't know him, it has come from another
    /// computer: he goes on as the guest of that one.
    /// </summary>
    public Func<string?>? Owner { get; init; }

    /// <summary>What clients download: manifests, bundles, notice; laid out as on a download server.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Where the players are kept; without one they live as long as the server.</summary>
    public string? DatabaseFile { get; init; }

    /// <summary>
    /// What new players have besides the usual, as a part of the client's player data:
    /// {"user_info":{"score":{"D":5000}}}.
    /// </summary>
    public JsonObject? InitialData { get; init; }

    /// <summary>How far new players have come: "new", "mid" or "late". <see cref="InitialData"/> goes on top.</summary>
    public string Stage { get; set; } = "new";

    /// <summary>A row of the calendar: a new world is founded so that it begins today.</summary>
    public string? RunningEvent { get; init; }

    /// <summary>What a new world's land and lords follow from.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>Whether seeded lords act of their own accord while a player is connected.</summary>
    public bool HasNpcActivity { get; init; } = true;

    /// <summary>The server is the whole program and ends when that is told to.</summary>
    public bool IsProgram { get; init; }

    /// <summary>
    /// Hears the address as soon as clients may connect. They read their configuration while the world is still being
    /// prepared; all else is answered after that.
    /// </summary>
    public Action<Uri>? Listening { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>In place of the console.</summary>
    public ILogger? Log { get; init; }

    /// <summary>Misbehaviour on demand, for tests of clients only.</summary>
    public FaultPlan? Faults { get; init; }
}
