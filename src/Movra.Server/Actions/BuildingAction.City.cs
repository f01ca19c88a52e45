using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

// The refuge, the castle's screens and the buffs of the whole city.
internal sealed partial class BuildingAction
{
    /// <summary>
    /// Hides soldiers in the refuge for one of the durations in "kelda_hide". The lord hides too if "lord" is above 0.
    /// </summary>
    public void shelter()
    {
        var durationId = Form.Id("time_id");
        var soldiers = ActionForm.ParseCounts(Form.Tree("formation").At("soldier"));
        var lordFlag = Form.Tree("formation").Int("lord");
        var seconds = Tables["kelda_hide"].Long(durationId);
        var refuge = new Refuge(Player);
        if (refuge.IsInUse || seconds < 1
            || (lordFlag == 0 ? soldiers.Count == 0 : Player.LordState != LordState.Normal)
            || soldiers.Sum(s => s.Amount) > Player.CurrentBuildingRow(Player.CastleSlot).Long("effect.soldier_limit"))
            throw new RefusalException("msg_impossible_upgrade");
        refuge.Hide(soldiers, lordFlag, durationId, seconds);
    }

    public void shelterGoHome() => new Refuge(Player).Leave();

    public void mainCityView()
    {
        // Clients request this after soldiers enter or leave the refuge. They don't update the soldiers themselves, and
        // assume that the lord has hidden or returned with them, so the reply contains the soldiers and his state.
        Reply["soldier_list"] = Player.Soldiers.DeepClone();
        Reply.Set("lord.lordState", (int)Player.LordState);
        Reply["soldierCave"] = Player.Data["shelter_data"]?.DeepClone();
        Reply["buff_info"] = new CityBuffs(Player).ActiveBuffs.DeepClone();
        Reply["AncientKingdomBuff"] =
            new JsonArray([.. Wonder.ActiveFor(Player).Select(wonder => wonder.TempleEntry()).OfType<JsonObject>()]);
    }

    /// <summary>Returns the figures for the castle's military screen.</summary>
    public void mainCityBattleView()
    {
        Reply["maxSoldier"] = Player.ArmyLimit;
        Reply["maxMarch"] = Player.MarchLimit;
        Reply["curMarch"] = Tx.Marches.Of(Player.Id).Count;
        Reply["curSoldier"] = Player.Soldiers.Sum(soldier => soldier.Value.Long("sum"));
        Reply["spd_train"] = Player.Buff("10_spd_train");
        Reply["curWall"] = Wall.Hp;
        Reply["maxWall"] = Wall.Row.Long("wall_durability");
        Reply["curTrap"] = Wall.View["traps_list"].Members().Sum(trap => trap.Value.Long("sum"));
        Reply["maxTrap"] = Wall.Row.Long("trap_num");
        Reply["curHurt"] = Player.Soldiers.Sum(soldier => soldier.Value.Long("hurt"));
        Reply["maxHurt"] = new Hospital(Player).Beds;
    }

    public void useMainCityBuff()
    {
        var item = Form.Id("buffId");
        Hallows.UseItems(Player, Form.Id("hallowsId"), item, 1);
        new CityBuffs(Player).Start(item);
        if (Tables["item"].At($"{item}.buff.{Protection.Shield}") != null)
            new Prison(Player).ReleaseAll();
        Player.CountDeed(Deed.CityBuff, 1, item);
        Reply["buff_info"] = new CityBuffs(Player).ActiveBuffs.DeepClone();
    }

    public void altarView() =>
        (Reply["startTime"], Reply["endTime"]) =
            (Player.ServerData.Long("blessing.startTime"), Player.ServerData.Long("blessing.endTime"));
}
