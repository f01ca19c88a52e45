using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// One of a player's heroes, and how he grows. Whoever changes him calls <see cref="Player.SettleHeroes"/> afterwards.
/// </summary>
/// <param name="Record">His part of the player's data.</param>
internal sealed partial record Hero(Player Player, string Id, JsonObject Record)
{
    public const int MaxStar = 5;

    private const int OwnSkills = 4;
    private const string AtTop = "msg_code_118";

    public JsonNode? Row => Tables["hero"][Id];

    public int Level => Record.Int("lv");

    public int Star => Record.Int("star");

    public int Quality => Record.Int("quality");

    public long Power => Record.Number("sword");

    public string Stone => Row.Text("soulstone");

    /// <summary>He has the level that the magic door lends him.</summary>
    public bool IsInLane => Record.ContainsKey("old_lv");

    public int MaxLevel => StarRow.Int("lv_limit");

    /// <summary>The level at which he ends once he is fully grown.</summary>
    public int TopLevel => Tables["hero_star"].Int($"{Row.Int("grade")}.{MaxQuality}.{MaxStar}.lv_limit");

    public int MaxQuality => Tables["hero_star"].Tree(Row.Text("grade"))?.Count ?? 1;

    /// <summary>How many soldiers he leads.</summary>
    public long ArmyLimit => StarRow.Number("army_limit") + LevelRow(Level).Number("army_limit")
        + Tables["hero_advance"].Number($"{Quality}_1.army_limit_{Row.Int("grade") - 2}");

    private GameTables Tables => Player.Tables;

    private JsonNode? StarRow => Tables["hero_star"].At($"{Row.Int("grade")}.{Quality}.{Star}");

    /// <summary>Buys the levels up to one.</summary>
    public void RiseTo(int level)
    {
        if (IsInLane || level < Level)
            throw Refusal.Impossible();
        if (level > MaxLevel)
            throw new Refusal(AtTop);
        Trade(Level, level);
        Player.Did(Deed.HeroLevel, level - Level, Id);
        var begun = Math.Max(0, Record.Number("exp") - LevelRow(Level).Number("exp_need"));
        SetLevel(level);
        Record["exp"] = Record.Number("exp") + begun;
    }

    /// <summary>
    /// Gives him items of experience. They carry him to the lord's level, or to where he needs a star; clients count
    /// them off themselves.
    /// </summary>
    public void Learn(IReadOnlyList<(string Id, long Amount)> items)
    {
        var lord = Player.Data.Int("lord.lv");
        var most = lord < MaxLevel ? LevelRow(lord + 1).Number("exp_need") - 1 : LevelRow(MaxLevel).Number("exp_need");
        // A record may hold less than its level took.
        var exp = Math.Max(Record.Number("exp"), LevelRow(Level).Number("exp_need"));
        if (IsInLane || items.Count == 0 || items.Any(item => Worth(item.Id) < 1))
            throw Refusal.Impossible();
        if (exp >= most)
            throw new Refusal(AtTop);
        foreach (var (id, amount) in items)
            Player.ChangeSilently(id, -amount);
        exp = Math.Min(most, exp + items.Sum(item => item.Amount * Worth(item.Id)));
        var level = LevelRule.Reached(
            exp, Tables["hero_exp"].Select(row => (row.Value.Int("hero_lv"), row.Value.Number("exp_need"))));
        Player.Did(Deed.HeroLevel, level - Level, Id);
        (Record["lv"], Record["exp"]) = (level, exp);

        long Worth(string item) => Tables["item"][item].Number("effect.hero_exp");
    }

    /// <summary>
    /// Takes him back to level 1 for diamonds, and gives back what his levels cost and what he wears.
    /// </summary>
    public void Reset()
    {
        if (IsInLane || Level < 2)
            throw Refusal.Impossible();
        Player.Change("D", -Tables["kelda_rule"].Number("hero_reset_cost"));
        Trade(Level, 1);
        SetLevel(1);
        TakeOffAll();
    }

    /// <summary>Clients count the stones off themselves.</summary>
    public void AddStar()
    {
        if (Star >= MaxStar)
            throw new Refusal(AtTop);
        Player.ChangeSilently(Stone, -Tables["hero_soulstone"].Number($"{Id}.{Quality}.{Star + 1}"));
        (Record["star"], Record["soul_stone"]) = (Star + 1, Player.Owned(Stone));
        Player.Did(Deed.HeroStar, 1, Id);
    }

    /// <summary>
    /// Trains for the next quality, once or until he breaches or the items run out. Clients count those off themselves.
    /// </summary>
    /// <returns>The steps that were paid for, what they took, and whether he has breached.</returns>
    public (int Steps, JsonObject Spent, bool HasBreached) Train(bool goesOn)
    {
        if (Star < MaxStar)
            throw Refusal.Impossible();
        if (Quality >= MaxQuality)
            throw new Refusal(AtTop);
        var steps = 0;
        var spent = new JsonObject();
        var band = Band();
        do
        {
            var price = band.At("train_consume").Amounts().Where(item => item.Amount > 0).ToList();
            foreach (var (id, amount) in price)
            {
                Player.ChangeSilently(id, -amount);
                spent[id] = spent.Number(id) + amount;
            }
            steps += Math.Sign(price.Count);
            if (Player.Turn.Dice.NextDouble() < band.Real("chance"))
            {
                (Record["quality"], Record["star"], Record["brech"]) = (Quality + 1, 1, 0);
                Player.Did(Deed.HeroBreach, 1, Id);
                return (steps, spent, true);
            }
            Record["brech"] = Math.Min(band.Int("train_limit"), Record.Int("brech") + band.Int("train_add"));
            band = Band();
        }
        while (goesOn && band.At("train_consume").Amounts().All(item => Player.Owned(item.Id) >= item.Amount));
        return (steps, spent, false);

        JsonNode Band() =>
            Tables["hero_advance"].FirstOrDefault(row => row.Key.StartsWith($"{Quality}_", StringComparison.Ordinal)
                && Record.Int("brech") <= row.Value.Int("upper_limit")).Value ?? throw Refusal.Impossible();
    }

    public void SetLevel(int level) => (Record["lv"], Record["exp"]) = (level, LevelRow(level).Number("exp_need"));

    /// <summary>Brings his skills and his power in line with the rest of him.</summary>
    public void Settle()
    {
        var skills = new JsonObject { [Row.Text("sk5")] = 1 };
        foreach (var (_, level) in Tables["hero_exp"].Take(Level))
            for (var place = 1; place <= OwnSkills; place++)
                if (level.Int("unlock_lv_sk" + place) is > 0 and var reached)
                    skills[Row.Text("sk" + place)] = reached;
        var power = HeroPower.Of(Tables, Record);
        (Record["skills"], Record["sword"], Record["fsword"]) = (skills, power, power);
    }

    private JsonNode? LevelRow(int level) => Tables["hero_exp"]["herolv_" + level];

    /// <summary>Pays for the way up from one level to another, or is paid for the way down.</summary>
    private void Trade(int from, int to)
    {
        foreach (var (currency, column)
            in (ReadOnlySpan<(string, string)>)[("HEP", "exp_need"), ("M", "crystal_need"), ("H_DUST", "need_dust")])
            Player.Change(currency, LevelRow(from).Number(column) - LevelRow(to).Number(column));
    }
}
