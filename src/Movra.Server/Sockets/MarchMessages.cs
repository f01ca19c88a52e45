/*
 * Carries out a lord's orders to send out, speed up, recall and mark armies. Orders for an
 * existing march first look it up and refuse the request if its owner or phase doesn't fit. Only
 * then is an item or other goods taken, and the march is changed last. The four REQ_MARCH_BACK
 * requests share CallHome and differ only in the march type.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>A lord's commands to his armies. <see cref="MarchesFeature"/> pushes the results.</summary>
internal sealed class MarchMessages : SocketAction
{
    private const int SpeedItemType = 100, RecallItemType = 102, RallySpeedItemType = 200;

    public void REQ_MARCH_QUEUE_LIST() => Send(AckMarchQueueList, MarchesFeature.GetQueue(Tx, Connection.PlayerId));

    public void REQ_MARCH_OUT() =>
        Tx.Marches.Send(Player, (MarchType)Body.Int("tp"), GetRequestedPlace(), Army.Read(Body["formation"]), Body);

    /// <summary>
    /// Speeds up a march. A lord can also speed up allies' marches to a rally or to a shared place, such as an
    /// alliance's building.
    /// </summary>
    public void REQ_MARCH_QUICK()
    {
        // The march must be on its way out or back. If it belongs to someone else, he must be an
        // ally, and the march must be part of a rally or of a type whose handler lets allies help.
        if (Tx.Marches.Find(Body.Long("mId")) is not { Phase: MarchPhase.Out or MarchPhase.Back } march
            || march.OwnerId != Player.Id
            && !((march.RallyId != "" || march.Handler.CanAlliesSpeedUp) && Player.IsAllyOf(march.OwnerId)))
            throw new RefusalException("msg_march_over");
        // The argument is evaluated first, so the item is used before the march changes. A march
        // of type Rally needs an item of type 200, any other march one of type 100.
        Tx.Marches.SpeedUp(
            march, UseItem(march.Type == MarchType.Rally ? RallySpeedItemType : SpeedItemType)
                .Double("effect.spd_march"));
        if (march.OwnerId != Player.Id && march.RallyId == "")
            Send(AckMassQuick, RallyMarch.SpeedUpView(march));
    }

    public void REQ_MARCH_RECALL()
    {
        var march = RequireOwnMarch("mId");
        // Checked before the item is used: an army that has arrived or is already returning can't
        // be recalled, and neither can a march of type Rally.
        if (march.Phase != MarchPhase.Out || march.Type == MarchType.Rally)
            throw new RefusalException("msg_march_over");
        UseItem(RecallItemType);
        Tx.Marches.SendHome(march);
    }

    public void REQ_MARCH_SET_EMOJI()
    {
        var march = RequireOwnMarch("marchId");
        var emoji = GetId("id");
        if (!Tables["expression"].ContainsKey(emoji))
            throw RefusalException.Impossible();
        // The first emoji is free, and so is choosing the shown one again. Only a switch to a
        // different one costs goods.
        if (march.Data.Text("emoji") is { Length: > 0 } shown && shown != emoji)
            Player.ChangeGoods("D", -Tables["kelda_rule"].Long("change_expression"));
        march.Data["emoji"] = emoji;
    }

    public void REQ_MARCH_BACK_OCCUPY() => CallHome(MarchType.Camp);

    public void REQ_MARCH_BACK_COLLECT() => CallHome(MarchType.Gather);

    public void REQ_MARCH_BACK_HELP() => CallHome(MarchType.Reinforce);

    public void REQ_MARCH_BACK_GARRISON() => CallHome(MarchType.Garrison);

    private Place GetRequestedPlace() => Terrain.IsCell(Body.Int("x"), Body.Int("y"))
        ? new Place(Body.Int("k"), Body.Int("x"), Body.Int("y"))
        : throw RefusalException.Impossible();

    /// <summary>
    /// Gives the same refusal for a march that doesn't exist and for one of another lord.
    /// </summary>
    private March RequireOwnMarch(string field) =>
        Tx.Marches.Find(Body.Long(field)) is { } march && march.OwnerId == Player.Id
            ? march
            : throw new RefusalException("msg_march_over");

    private JsonNode UseItem(int type)
    {
        if (Tables["item"][GetId("itemId")] is not { } item || item.Int("type") != type)
            throw new RefusalException("msg_use_failed");
        Hallows.UseItems(Player, Body.Text("hallowId"), GetId("itemId"), 1);
        return item;
    }

    /// <summary>
    /// Does nothing if the lord has no such army there. FindAll puts the matches into a new list
    /// before the first army is sent home.
    /// </summary>
    private void CallHome(MarchType type) =>
        Tx.Marches.StayingAt(GetRequestedPlace()).FindAll(march => march.OwnerId == Player.Id && march.Type == type)
            .ForEach(Tx.Marches.SendHome);
}
