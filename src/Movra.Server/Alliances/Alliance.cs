using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>An alliance of lords. The database table "lords" stores which alliance each lord belongs to.</summary>
internal sealed partial class Alliance : ISaveable
{
    private Alliance(Transaction tx, long id, JsonObject data)
    {
        (Tx, Id, Data) = (tx, id, data);
        tx.Track(id, this);
    }

    public Transaction Tx { get; }

    public long Id { get; }

    public int Kingdom { get; set; }

    public string Name { get; set; } = "";

    /// <summary>The short name that is shown before the names of the members.</summary>
    public string Tag { get; set; } = "";

    public long LeaderId { get; set; }

    /// <summary>
    /// Everything that has no column of its own in the database, such as the settings, the vote in progress and the
    /// data of features.
    /// </summary>
    public JsonObject Data { get; }

    public bool IsDissolved { get; private set; }

    public List<LordSummary> Members => Tx.Lords.Where("alliance = @0 ORDER BY id", Id);

    public static Alliance? Find(Transaction tx, long id)
    {
        if (tx.FindTracked<Alliance>(id) is { } tracked)
            return tracked.IsDissolved ? null : tracked;
        return tx.Sql.First("SELECT kingdom, name, tag, leader, data FROM alliances WHERE id = @0", id)
            is [long kingdom, string name, string tag, long leader, var data]
            ? new Alliance(tx, id, SqlSession.ParseJson(data)) { Kingdom = (int)kingdom, Name = name, Tag = tag,
                LeaderId = leader }
            : null;
    }

    /// <summary>Creates an alliance that has no members yet. The caller has to add the leader.</summary>
    public static Alliance Create(Transaction tx, int kingdom, string name, string tag, long leader)
    {
        tx.Sql.Run("INSERT INTO alliances (kingdom, name, tag, leader, data) VALUES (@0, @1, @2, @3, '{}')", kingdom,
            name, tag, leader);
        return new Alliance(tx, tx.Sql.LastId, new JsonObject { ["founded"] = tx.Now })
        {
            Kingdom = kingdom, Name = name, Tag = tag, LeaderId = leader,
        };
    }

    /// <summary>Deletes the alliance. Called when no member is left.</summary>
    private void Delete()
    {
        foreach (var feature in Feature.All)
            feature.OnDissolved(this);
        IsDissolved = true;
        Tx.Sql.Run("DELETE FROM alliances WHERE id = @0", Id);
    }

    void ISaveable.Save() => Tx.Sql.Run(
        "UPDATE alliances SET kingdom = @1, name = @2, tag = @3, leader = @4, data = @5 WHERE id = @0",
        Id, Kingdom, Name, Tag, LeaderId, Data);
}
