namespace Movra.Server;

/// <summary>The island conquest. Its battles are fought by the client alone.</summary>
internal sealed class HighAttackAction : GameAction
{
    private int Passed => Player.Data.Int("highAttack.pass");

    private int Castle => Player.FinishedLevel(Player.CastleSlot);

    /// <summary>The result of a level; only the first win counts.</summary>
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

    /// <summary>Opens one of the chests.</summary>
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
