/*
 * Drives the client's screens and sets up or reads the server's state in transactions. The first
 * test passes a table of actions to StartMarch, which raises a new shield, starts one action,
 * answers its dialogs until an army leaves, and disbands that army so that the next action finds
 * the same situation. CreateTargets prepares the castles, camp, flag, rally and wonders that those
 * actions need, so it runs before them. The other two tests cover the peace buff without an open
 * map, and a field that is taken while the army is being chosen.
 */
using System.Text.Json.Nodes;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>
/// Checks that every action that ends the player's shield asks for confirmation first, and that no other action does.
/// </summary>
public sealed class ShieldTests : WarTest
{
    private const string CastlePanel = "PlayerCastleUI", CampPanel = "MapBlockStationedInfoUI";

    [Fact]
    public void Only_actions_that_end_the_shield_ask_for_confirmation()
    {
        EnterMap();
        var (rivalCastle, allyCastle, camp, flag) = InTransaction(CreateTargets);
        // The client must have heard of the ally's rally, because the action that joins it takes
        // the single key of massDic.
        WaitFor(() => World.massDic.Count == 1);
        (string Name, bool EndsShield, Action Start)[] actions =
        [
            ("attacking a castle", true, () => TapAt(rivalCastle, CastlePanel, "AttachBtn")),
            ("scouting a castle", true, () => TapAt(rivalCastle, CastlePanel, "ScoutBtn")),
            ("reinforcing an ally", true, () => TapAt(allyCastle, CastlePanel, "SupportBtn")),
            ("reinforcing a member", true, () =>
            {
                UIStrongestUnionMember.Show(UIStrongestUnionMember.Support, Store.GetString("group.gid"));
                Tap("StrongestUnionMemberUI", "ManagerBtn");
            }),
            ("stationing an army", false, () => TapAt(allyCastle, CastlePanel, "GarrisonBtn")),
            ("attacking a camp", true, () => TapAt(camp, CampPanel, "AttackBtn")),
            ("scouting a camp", true, () => TapAt(camp, CampPanel, "ScoutBtn")),
            ("joining a rally", true, () =>
            {
                UIRallyShow.Show(World.massDic.Keys.Single());
                Tap(UIRallyShow.Screen, "btn");
            }),
            ("scouting a wonder", true, () =>
            {
                TapWonder("202");
                Tap(WonderPanel, "ScoutBtn");
            }),
            ("supplying a wonder", true, () =>
            {
                TapWonder("203");
                Tap(WonderPanel, "GarrisonDetailBtn");
                Tap(UIWonderGarrison.Screen, "SupplyBtn");
            }),
            ("joining the garrison of a flag", false, () =>
            {
                TapAt(flag, UIUnionBuildingOperation.Screen, "btnGarrisonInfo");
                Tap(UIUnionBuildGarrison.Screen, "SupportBtn");
            }),
        ];
        // Nothing starts here yet: the query is lazy, and string.Join below runs it once, in the
        // order of the table. Both results must equal EndsShield, so an action that asks but
        // leaves the shield up is wrong whichever value it has.
        var wrongActions = actions.Select(action => (action.Name, action.EndsShield, Result: StartMarch(action.Start)))
            .Where(action => action.Result != (action.EndsShield, action.EndsShield));
        // Joining the wrong actions into one text makes a failure name them together, for example
        // "scouting a camp: asked False, ended True", instead of stopping at the first.
        Assert.Equal("",
            string.Join("; ",
                wrongActions.Select(action =>
                    $"{action.Name}: asked {action.Result.IsAsked}, ended {action.Result.HasEnded}")));
    }

    [Fact]
    public void Helping_an_ally_asks_before_it_ends_the_peace_even_if_the_map_was_never_open()
    {
        EnterGame();
        InTransaction(static tx => tx.GetPlayer(1).SetTimedBuff(Protection.Peace, 1, tx.Now + 28800));
        // The buff was set on the server, so the client has to receive it before the action
        // starts.
        WaitFor(GlobalManager.main_actor!.GetZubBuffController().IsPeaceState);
        UIStrongestUnionMember.Show(UIStrongestUnionMember.Garrison, Store.GetString("group.gid"));
        Tap("StrongestUnionMemberUI", "ManagerBtn");
        AcceptWarFever(ArmyScreen);
        SendSoldiers(10);
        WaitFor(() => Screens.IsUIActive("MessageBox"));
        // The message box is still unanswered, so peace must still hold on the server; this shows
        // that the question comes before the loss.
        Assert.True(InTransaction(static tx => new Protection(tx.GetPlayer(1)).IsAtPeace));
    }

    [Fact]
    public void Gathering_doesnt_attack_a_rival_who_has_taken_the_field_meanwhile()
    {
        EnterMap();
        // Picks a resource cell around the player's castle with neither an owner nor an alliance,
        // and counts his marches now to compare them at the end.
        var (field, marchCount) = InTransaction(static tx =>
        {
            var me = tx.GetPlayer(1);
            var place = tx.Cells.In(Area.Around(1, me.Place.X, me.Place.Y))
                .First(static cell => cell is { Kind: CellKind.Resource, OwnerId: 0, AllianceId: 0 }).Place;
            return (place, tx.Marches.Of(1).Count);
        });
        RaiseShield();
        TapAt(field, "WorldResourcesMineUI", "CollectBtn");
        WaitFor(() => Screens.IsUIActive(ArmyScreen));
        // The rival arrives only after the army screen has opened, so the player chose the field
        // while it was free.
        InTransaction(tx =>
        {
            var alliance = tx.GetPlayer(1).AllianceId;
            var rival = tx.GetPlayer(
                tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", alliance)[0].Id);
            rival.MakeWar();
            Occupy(tx, rival, MarchType.Gather, field);
        });
        // Waits until the client's map names an owner. A cell that isn't loaded, a missing uid and
        // a blank one all count as not yet.
        WaitFor(() => World.GetMapGridData(1, field.X, field.Y)?.GetString("uid") is { Length: > 0 });
        SendSoldiers(10);
        WaitFor(() => Screens.IsUIActive("AutoHiddenMessageUI"));
        // An unchanged number of marches and a running shield show that the refused gathering cost
        // the player nothing.
        InTransaction(tx =>
        {
            Assert.Equal(marchCount, tx.Marches.Of(1).Count);
            Assert.NotEqual(0, tx.GetPlayer(1).TimedBuff(Protection.Shield));
        });
    }

    /// <summary>
    /// Puts 100 of the lord's spare soldiers on the place at once: it calls the arrival handler
    /// directly instead of letting the march travel there.
    /// </summary>
    private static void Occupy(Transaction tx, Movra.Server.Player lord, MarchType type, Place place)
    {
        var march = tx.Marches.Send(lord, type, place, Army.FromSpareSoldiers(lord, 100));
        march.Handler.OnArrived(march, tx.Cells.At(place));
    }

    private static (Place Rival, Place Ally, Place Camp, Place Flag) CreateTargets(Transaction tx)
    {
        var me = tx.GetPlayer(1);
        var rival = tx.GetPlayer(
            tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", me.AllianceId)[0].Id);
        // The player's own id is 1, so "id > 1" keeps him from being picked as his own ally.
        var ally = tx.GetPlayer(
            tx.Lords.Where("alliance = @0 AND id > 1 ORDER BY castle DESC LIMIT 1", me.AllianceId)[0].Id);
        rival.MakeWar();
        var camp = tx.Cells.NearestFreePlace(me.Place)!.Value;
        Occupy(tx, rival, MarchType.Camp, camp);
        // Looked up only after the camp is occupied; otherwise the search could return the camp's
        // cell again.
        var flag = tx.Cells.NearestFreePlace(me.Place)!.Value;
        Site.Create(Movra.Server.Alliance.Create(tx, 1, "Strangers", "STR", 0), flag, "UB9", isFinished: true);
        // The ally takes the strangers' flag, and his army becomes the garrison that the player
        // later joins.
        Occupy(tx, ally, MarchType.Attack, flag);
        // The wonders have separate parts: 203 goes to the player and holds an army of his to
        // supply, 201 is the goal of the ally's rally, and 202 is left as it is for scouting.
        var wonder = Wonder.Find(tx, 1, "203")!;
        wonder.TransferTo(me.AllianceId, me.Id);
        Occupy(tx, me, MarchType.Defend, wonder.Place);
        tx.Marches.Send(ally, MarchType.Rally, Wonder.Find(tx, 1, "201")!.Place, Army.FromSpareSoldiers(ally, 100),
            new JsonObject { ["lastTime"] = 28800, ["onTime"] = 1 });
        return (rival.Place, ally.Place, camp, flag);
    }

    private void TapAt(Place place, string panel, string button)
    {
        TapCell(place.X, place.Y, panel);
        Tap(panel, button);
    }

    /// <summary>
    /// Takes the soldiers from the first row of the army screen, then sends them off.
    /// </summary>
    private void SendSoldiers(int soldiers)
    {
        WaitForWidget(ArmyScreen, "list").Need<XList>()[0].Object.NeedInChildren<XNumSelectProcessBar>()
            .SetNum(soldiers);
        Tap(ArmyScreen, "BattleBtn");
    }

    /// <returns>The number of armies that the player has outside the city.</returns>
    private int RaiseShield()
    {
        var marchCount = InTransaction(tx =>
        {
            var me = tx.GetPlayer(1);
            // Reset together with the shield, so that what an earlier action left behind doesn't
            // affect the next one.
            me.Data["crazy_endtime"] = 0;
            // Lasts 86400 seconds, a whole day, so a shield that is gone afterwards was ended by
            // the action and didn't run out.
            me.SetTimedBuff(Protection.Shield, 1, tx.Now + 86400);
            return tx.Marches.Of(1).Count;
        });
        WaitFor(() => GlobalManager.main_actor!.GetZubBuffController().GetTimeBuffValue(BuffKeys.SHIELD) > 0);
        return marchCount;
    }

    /// <summary>
    /// Raises a shield, starts an action and confirms every dialog until an army has left. Returns whether a message
    /// box asked for confirmation, and whether the shield has ended.
    /// </summary>
    private (bool IsAsked, bool HasEnded) StartMarch(Action start)
    {
        var marchCountBefore = RaiseShield();
        start();
        var isAsked = false;
        // The server's count decides when the army has left. Each round answers at most one
        // dialog, the message box before any screen that may lie under it, and then lets the
        // client run on so that the next one can open.
        while (InTransaction(tx => tx.Marches.Of(1).Count) == marchCountBefore)
        {
            if (Screens.IsUIActive("MessageBox"))
            {
                isAsked = true;
                PressOk();
            }
            else if (Screens.IsUIActive("WarFeverUI"))
                Tap("WarFeverUI", "btn_confirm");
            else if (Screens.IsUIActive(ArmyScreen))
                SendSoldiers(10);
            else if (Screens.IsUIActive("WorldScoutUI"))
                Tap("WorldScoutUI", "ScoutBtn");
            else if (Screens.IsUIActive(UIWorldSupportAlly.Screen))
                Tap(UIWorldSupportAlly.Screen, "SupportBtn");
            Host.Run(0.6f);
        }
        var hasEnded = InTransaction(tx =>
        {
            // The newest march has the highest id. Disbanding just that one keeps the player's
            // army at wonder 203, which the supply action needs.
            tx.Marches.Disband(tx.Marches.Of(1).MaxBy(march => march.Id)!);
            return tx.GetPlayer(1).TimedBuff(Protection.Shield) == 0;
        });
        Screens.ResetAllUI();
        UIWorldMap.Show(null);
        // The client's own list must shrink to the old length too, or the next action would begin
        // beside a march that no longer exists on the server.
        WaitFor(() => Screens.IsUIActive(UIWorldMap.Screen) && World.marchQueueList.Count == marchCountBefore);
        return (isAsked, hasEnded);
    }
}
