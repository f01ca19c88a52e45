using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One of a player's heroes. Callers that change him must call <see cref="Player.RecalculateHeroes"/> afterwards.
/// </summary>
/// <param name="Record">The hero's part of the player's data.</param>
internal sealed partial record Hero(Player Player, string Id, JsonObject Record)
{
    public const int MaxStar = 5;

    private const int UnlockableSkills = 4;
    private const string MaxReached = "msg_code_118";

    public JsonNode? Row => Tables["hero"][Id];

    public int Level => Record.Int("lv");

    public int Star => Record.Int("star");

    public int Quality => Record.Int("quality");

    public long Power => Record.Long("sword");

    public string SoulStone => Row.Text("soulstone");

    /// <summary>Whether the hero is in a slot of the magic door, which raises his level while he stays there.</summary>
    public bool IsInMagicDoor => Record.ContainsKey("old_lv");

    public int MaxLevel => StarRow.Int("lv_limit");

    /// <summary>The highest level that the hero can reach with the highest quality and all stars.</summary>
    public int MaxPossibleLevel => Tables["hero_star"].Int($"{Row.Int("grade")}.{MaxQuality}.{MaxStar}.lv_limit");

    public int MaxQuality => Tables["hero_star"].Tree(Row.Text("grade"))?.Count ?? 1;

    /// <summary>The maximum number of soldiers that the hero can lead.</summary>
    public long ArmyLimit => StarRow.Long("army_limit") + LevelRow(Level).Long("army_limit")
        + Tables["hero_advance"].Long($"{Quality}_1.army_limit_{Row.Int("grade") - 2}");

    private GameTables Tables => Player.Tables;

    private JsonNode? StarRow => Tables["hero_star"].At($"{Row.Int("grade")}.{Quality}.{Star}");

    /// <summary>Raises the hero to the given level and charges the price.</summary>
    public void LevelUpTo(int level)
    {
        if (IsInMagicDoor || level < Level)
            throw RefusalException.Impossible();
        if (level > MaxLevel)
            throw new RefusalException(MaxReached);
        ChargeLevels(Level, level);
        Player.CountDeed(Deed.HeroLevel, level - Level, Id);
        var surplus = Math.Max(0, Record.Long("exp") - LevelRow(Level).Long("exp_need"));
        SetLevel(level);
        Record["exp"] = Record.Long("exp") + surplus;
    }

    /// <summary>
    /// Gives the hero experience from items. Experience beyond the lord's level or the hero's <see cref="MaxLevel"/> is
    /// lost. Clients deduct the items themselves.
    /// </summary>
    public void AddExperience(IReadOnlyList<(string Id, long Amount)> items)
    {
        var lordLevel = Player.Data.Int("lord.lv");
        var maxExp = lordLevel < MaxLevel
            ? LevelRow(lordLevel + 1).Long("exp_need") - 1
            : LevelRow(MaxLevel).Long("exp_need");
        // Starts from at least the experience that the hero's level requires, because the record may hold less.
        var exp = Math.Max(Record.Long("exp"), LevelRow(Level).Long("exp_need"));
        if (IsInMagicDoor || items.Count == 0 || items.Any(item => ExpOf(item.Id) < 1))
            throw RefusalException.Impossible();
        if (exp >= maxExp)
            throw new RefusalException(MaxReached);
        foreach (var (id, amount) in items)
            Player.ChangeGoodsSilently(id, -amount);
        exp = Math.Min(maxExp, exp + items.Sum(item => item.Amount * ExpOf(item.Id)));
        var level = LevelRule.LevelAt(
            exp, Tables["hero_exp"].Select(row => (row.Value.Int("hero_lv"), row.Value.Long("exp_need"))));
        Player.CountDeed(Deed.HeroLevel, level - Level, Id);
        (Record["lv"], Record["exp"]) = (level, exp);

        long ExpOf(string item) => Tables["item"][item].Long("effect.hero_exp");
    }

    /// <summary>
    /// Resets the hero to level 1 for diamonds, refunds the price of his levels and takes off his equipment.
    /// </summary>
    public void Reset()
    {
        if (IsInMagicDoor || Level < 2)
            throw RefusalException.Impossible();
        Player.ChangeGoods("D", -Tables["kelda_rule"].Long("hero_reset_cost"));
        ChargeLevels(Level, 1);
        SetLevel(1);
        UnequipAll();
    }

    /// <summary>Adds a star for soul stones, which clients deduct themselves.</summary>
    public void AddStar()
    {
        if (Star >= MaxStar)
            throw new RefusalException(MaxReached);
        Player.ChangeGoodsSilently(SoulStone, -Tables["hero_soulstone"].Long($"{Id}.{Quality}.{Star + 1}"));
        (Record["star"], Record["soul_stone"]) = (Star + 1, Player.GetOwnedAmount(SoulStone));
        Player.CountDeed(Deed.HeroStar, 1, Id);
    }

    /// <summary>
    /// Trains the hero for the next quality. Each step has a price in items and a chance of success. Clients deduct the
    /// items themselves.
    /// </summary>
    /// <param name="untilDone">Whether to repeat the training until the hero reaches the next quality or the items run
    /// out.</param>
    /// <returns>The number of steps that cost items, the items spent, and whether the hero has reached the next
    /// quality.</returns>
    public (int Steps, JsonObject Spent, bool HasBreached) Train(bool untilDone)
    {
        if (Star < MaxStar)
            throw RefusalException.Impossible();
        if (Quality >= MaxQuality)
            throw new RefusalException(MaxReached);
        var steps = 0;
        var spent = new JsonObject();
        var trainingRow = TrainingRow();
        do
        {
            var price = trainingRow.At("train_consume").Amounts().Where(item => item.Amount > 0).ToList();
            foreach (var (id, amount) in price)
            {
                Player.ChangeGoodsSilently(id, -amount);
                spent[id] = spent.Long(id) + amount;
            }
            steps += Math.Sign(price.Count);
            if (Player.Tx.Random.NextDouble() < trainingRow.Double("chance"))
            {
                (Record["quality"], Record["star"], Record["brech"]) = (Quality + 1, 1, 0);
                Player.CountDeed(Deed.HeroQuality, 1, Id);
                return (steps, spent, true);
            }
            Record["brech"] =
                Math.Min(trainingRow.Int("train_limit"), Record.Int("brech") + trainingRow.Int("train_add"));
            trainingRow = TrainingRow();
        }
        while (untilDone
            && trainingRow.At("train_consume").Amounts().All(item => Player.GetOwnedAmount(item.Id) >= item.Amount));
        return (steps, spent, false);

        JsonNode TrainingRow() =>
            Tables["hero_advance"].FirstOrDefault(row => row.Key.StartsWith($"{Quality}_", StringComparison.Ordinal)
                && Record.Int("brech") <= row.Value.Int("upper_limit")).Value ?? throw RefusalException.Impossible();
    }

    public void SetLevel(int level) => (Record["lv"], Record["exp"]) = (level, LevelRow(level).Long("exp_need"));

    /// <summary>Calculates the hero's skills and power from his other data.</summary>
    public void Recalculate()
    {
        var skills = new JsonObject { [Row.Text("sk5")] = 1 };
        foreach (var (_, levelRow) in Tables["hero_exp"].Take(Level))
            for (var number = 1; number <= UnlockableSkills; number++)
                if (levelRow.Int("unlock_lv_sk" + number) is > 0 and var skillLevel)
                    skills[Row.Text("sk" + number)] = skillLevel;
        var power = HeroPower.Calculate(Tables, Record);
        (Record["skills"], Record["sword"], Record["fsword"]) = (skills, power, power);
    }

    private JsonNode? LevelRow(int level) => Tables["hero_exp"]["herolv_" + level];

    /// <summary>
    /// Charges the price of raising the hero from one level to another, or refunds it when his level goes down.
    /// </summary>
    private void ChargeLevels(int from, int to)
    {
        foreach (var (currency, column)
            in (ReadOnlySpan<(string, string)>)[("HEP", "exp_need"), ("M", "crystal_need"), ("H_DUST", "need_dust")])
            Player.ChangeGoods(currency, LevelRow(from).Long(column) - LevelRow(to).Long(column));
    }
}
