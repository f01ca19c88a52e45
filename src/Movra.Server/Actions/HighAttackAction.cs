namespace Movra.Server;

/// <summary>Handles the island conquest. Clients fight its battles on their own and report the result.</summary>
internal sealed class HighAttackAction : GameAction
{
    private int Passed => Player.Data.Int("highAttack.pass");

    private int Castle => Player.FinishedLevel(Player.CastleSlot);

    /// <summary>Records the result of a level. Only the first victory is rewarded.</summary>
    public void stat()
    {
        var id = Form.Int("id", 1, Passed + 1);
        if (Tables["city_level"].Tree($"{id}.1") is not { } level || Castle < level.Int("unlock"))
            throw RefusalException.Impossible();
        if (Form.Int("status") == 1 && id > Passed)
        {
            var prize = Tables["city_pass_reward"].Tree($"{id}");
            Player.Data.Set("highAttack.pass", id);
            Player.Gain(prize.At("reward"));
            Player.AddLordExp(prize.Long("lord_exp"));
        }
        Reply["pass"] = Passed;
    }

    /// <summary>Opens a chest that is unlocked by the number of conquered levels.</summary>
    public void reward()
    {
        var id = Form.Id("id");
        var taken = Player.Data.GetOrAdd("highAttack.rewardFlag");
        if (Tables["city_reward"].Tree(id) is not { } row || taken.ContainsKey(id) || Passed < row.Int("score")
            || Castle < row.Int("lv"))
            throw RefusalException.Impossible();
        taken[id] = 1;
        Player.Gain(row["reward"]);
        Reply["rewardFlag"] = taken.DeepClone();
    }
}
