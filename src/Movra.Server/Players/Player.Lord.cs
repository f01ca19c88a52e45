using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

internal sealed partial class Player
{
    public LordState LordState
    {
        get => (LordState)Data.Int("lord.lordState");
        set => Data.Set("lord.lordState", (int)value);
    }

    /// <summary>The id of the hero who represents the lord; by default the one on his avatar.</summary>
    public string LordHero => Data.Text("lord.hero") is { Length: > 0 } hero ? hero : Data.Text("lord.head");

    public long VipEffect(string effect) =>
        _tables["payment_vip_effect"].Long($"{Data.Int("user_info.vip_lv")}.vip_effect.{effect}");

    public void AddVipPoints(long points)
    {
        var score = Data.Long("user_info.vip_score") + points;
        Data.Set("user_info.vip_score", score);
        var newLevel = LevelRule.LevelAt(
            score,
            _tables["payment_vip_effect"].Select(level => (int.Parse(level.Key), level.Value.Long("need_score"))));
        if (newLevel <= Data.Int("user_info.vip_lv"))
            return;
        Data.Set("user_info.vip_lv", newLevel);
        Recalculate();
    }

    /// <summary>
    /// Adds experience, which buffs increase, and raises the lord's level if he has enough. A negative amount takes
    /// experience.
    /// </summary>
    public void AddLordExp(long exp)
    {
        var total = Data.Long("lord.exp") + (exp > 0 ? (long)(exp * (1 + Buff("10_lord_exp"))) : exp);
        Data.Set("lord.exp", total);
        var level = LevelRule.LevelAt(total,
            _tables["lord_exp"].Amounts().Select(level => (int.Parse(level.Id), level.Amount)));
        if (level > Data.Int("lord.lv"))
        {
            Data.Set("lord.lv", level);
            new TalentPages(this).AddEarnedPoints();
            Tx.Pushes.ToPlayer(Id, Shell.Pb3.Proto.Types.No.AckItemDataSync, new JsonObject
            {
                ["counts"] = new JsonObject { ["genius_point"] = Data.Long("genius_point") },
            });
        }
        _changedSections.Add("lord_exp");
        _changedSections.Add("lord_lv");
    }

    /// <summary>Adds or takes energy. Energy from items can exceed the limit.</summary>
    public void ChangeEnergy(long diff)
    {
        var energy = Data.Long("a_power") + diff;
        Data["a_power"] = energy < 0 ? throw new RefusalException("msg_code_1412") : energy;
    }

    public void PushEnergy() => Tx.Pushes.ToPlayer(Id, Shell.Pb3.Proto.Types.No.AckSyncActionPower, new JsonObject
    {
        ["aPower"] = Data.Long("a_power"), ["aPowerT"] = Data.Text("a_power_t"),
    });

    /// <summary>
    /// Adds or takes stamina, after adding what has recovered meanwhile. The caller has to send clients "stamina" and
    /// "re_st" afterwards.
    /// </summary>
    public void ChangeStamina(long diff)
    {
        var (stamina, since) = RecoveryRule.CalculateCurrent(
            _now, Data.Long("stamina"), Data.Long("re_st"), _tables["lord_power"].Long("PW.time"),
            RecoveryRule.MaxStamina);
        (Data["stamina"], Data["re_st"]) =
            (stamina + diff is >= 0 and var left ? left : throw new RefusalException("msg_code_1412"), since);
    }

    private void RecoverEnergy()
    {
        var rules = _tables["kelda_rule"];
        var limit = rules.Long("base_energy") + (long)PermanentBuff("10_limit_energy");
        var interval = RecoveryRule.SecondsPerEnergy / Math.Max(1, rules.Long("time_recover"));
        (Data["a_power"], Data["a_power_t"]) =
            RecoveryRule.CalculateCurrent(_now, Data.Long("a_power"), Data.Long("a_power_t"),
            interval, limit);
    }
}
