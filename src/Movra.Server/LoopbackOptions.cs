using System.Text.Json.Nodes;

namespace Movra.Server;

public sealed class LoopbackOptions
{
    /// <summary>The port; 0 chooses a free one.</summary>
    public int Port { get; init; }

    /// <summary>
    /// Returns the identity of this computer's guest account. If the database doesn't contain it, the database comes
    /// from another computer, and the player continues with the guest account of that computer.
    /// </summary>
    public Func<string?>? GetOwnerIdentity { get; init; }

    /// <summary>
    /// The folder with everything that clients download: manifests, bundles and the notice, arranged as on a download
    /// server.
    /// </summary>
    public string? ContentFolder { get; init; }

    /// <summary>The database file. Without one, the players are lost when the server ends.</summary>
    public string? DatabaseFile { get; init; }

    /// <summary>
    /// Additional data of new players, in the format of the client's player data: {"user_info":{"score":{"D":5000}}}.
    /// </summary>
    public JsonObject? InitialData { get; init; }

    /// <summary>
    /// The prepared state in which new players start: "new", "mid" or "late". <see cref="InitialData"/> takes
    /// precedence.
    /// </summary>
    public string Stage { get; set; } = "new";

    /// <summary>
    /// An event of the calendar. The founding date of a new world is chosen so that the event begins today.
    /// </summary>
    public string? RunningEvent { get; init; }

    /// <summary>The number that determines the land and the NPCs of a new world.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>Whether NPCs act on their own while a player is connected.</summary>
    public bool HasNpcActivity { get; init; } = true;

    /// <summary>
    /// Whether the server runs as a program of its own, and therefore handles the signals that end it.
    /// </summary>
    public bool IsStandalone { get; init; }

    /// <summary>
    /// Called with the server's address as soon as clients can connect. They can then download their configuration;
    /// other requests wait until the world is ready.
    /// </summary>
    public Action<Uri>? OnListening { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The log to use instead of the console.</summary>
    public ILogger? Log { get; init; }

    /// <summary>Simulated faults, for testing clients only.</summary>
    public FaultPlan? Faults { get; init; }
}
