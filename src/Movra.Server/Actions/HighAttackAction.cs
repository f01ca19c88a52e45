namespace Movra.Server;

/// <summary>Handles the island conquest. Clients fight its battles on their own and report the result.</summary>
internal sealed class HighAttackAction : GameAction
{
    private int ConqueredLevels => Player.Data.Int("highAttack.pass");

    private int CastleLevel => Player.FinishedLevel(Player.CastleSlot);

    /// <summary>Records the result of a level. Only the first victory is rewarded.</summary>
    public void stat()
    {
        var id = Form.Int("id", 1, ConqueredLevels + 1);
        if (Tables["city_level"].Tree($"{id}.1") is not { } level || CastleLevel < level.Int("unlock"))
            throw RefusalException.Impossible();
        if (Form.Int("status") == 1 && id > ConqueredLevels)
        {
            var prize = Tables["city_pass_reward"].Tree($"{id}");
            Player.Data.Set("highAttack.pass", id);
            Player.Gain(prize.At("reward"));
            Player.AddLordExp(prize.Long("lord_exp"));
        }
        Reply["pass"] = ConqueredLevels;
    }

    /// <summary>Opens a chest, which requires a number of conquered levels and a castle level.</summary>
    public void reward()
    {
        var id = Form.Id("id");
        var openedChests = Player.Data.GetOrAdd("highAttack.rewardFlag");
        if (Tables["city_reward"].Tree(id) is not { } row || openedChests.ContainsKey(id)
            || ConqueredLevels < row.Int("score")
            || CastleLevel < row.Int("lv"))
            throw RefusalException.Impossible();
        openedChests[id] = 1;
        Player.Gain(row["reward"]);
        Reply["rewardFlag"] = openedChests.DeepClone();
    }
}
