using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A lord's companions and children, stored in "ladyInfo".</summary>
internal sealed partial class Family(Player player)
{
    public JsonObject Info => player.Data.GetOrAdd("ladyInfo");

    public Allowance Searches => new(Info, "FindNum", "FindCDStartTime", Tables["lord_power"]["SEARCH"], player.Now);

    public Allowance Luck => new(Info, "LuckyNum", "LuckyCDStartTime", Tables["lord_power"]["LUCK"], player.Now);

    public Allowance RandomVisits => new(Info, "CallNum", "CallCDStartTime", Tables["lord_power"]["CALL"], player.Now);

    /// <summary>The companions who have joined the lord.</summary>
    public List<Companion> Companions =>
        [.. Info.GetOrAdd("PYList").Where(entry => entry.Value.Int("Love") == 1)
            .Select(entry => GetCompanion(entry.Key))];

    public List<Child> Children =>
        [.. Info.GetOrAdd("OffspringList").Select(child => new Child(player, child.Value!.AsObject()))];

    private GameTables Tables => player.Tables;

    private JsonObject Rules => Tables["family"];

    private Random Random => player.Tx.Random;

    private int CastleLevel => player.FinishedLevel(Player.CastleSlot);

    /// <summary>Adds the initial values that the player's data lacks.</summary>
    public void EnsureDefaults()
    {
        foreach (var (key, value) in Rules.GetOrAdd("beginning").Where(member => !Info.ContainsKey(member.Key)))
            Info[key] = value!.DeepClone();
    }

    public void CheckUnlocked()
    {
        if (CastleLevel < Tables["f_funtion_unlock_h5"].Int("B33.build_lv"))
            throw new RefusalException("word_funnOpen");
    }

    public Companion GetJoinedCompanion(string id) =>
        Companions.Find(companion => companion.Id == id) ?? throw RefusalException.Impossible();

    public Child? FindChild(string id) =>
        Info.GetOrAdd("OffspringList")[id] is JsonObject record ? new Child(player, record) : null;

    public Child GetChild(string id) => FindChild(id) ?? throw RefusalException.Impossible();

    /// <summary>Refills an allowance with items. Missing items are bought.</summary>
    public void Refill(Allowance allowance, string item, string effect, int count)
    {
        player.UseOrBuy(item, count);
        allowance.Change(count * Tables["item"].Int($"{item}.effect.{effect}"));
    }

    /// <summary>
    /// Visits companions. More visits make a child more likely, but there is at most one. It is always the child of the
    /// last visit, because clients don't announce a child of an earlier visit.
    /// </summary>
    /// <returns>An entry for each visit. "Num" is how many of these visits were to the same companion, and "Qual" the
    /// quality of the new child, or 0 if there is none.</returns>
    public JsonArray Visit(List<Companion> visited)
    {
        foreach (var companion in visited)
            companion.AddToAttribute(
                "D4", Rules.Int("visit_points") + companion.Record.Int("D3") / Rules.Int("charm_a_point"));
        player.CountDeed(Deed.LoverVisit, visited.Count);
        JsonArray visits = [.. visited.Select(companion =>
            new JsonObject { ["Id"] = companion.Id, ["Num"] = visited.Count(other => other.Id == companion.Id),
                ["Qual"] = 0 })];
        var chance = Children.Count == 0 ? 1 : 1 - Math.Pow(1 - Rules.Double("birth_chance"), visited.Count);
        if (CastleLevel >= Tables["kelda_rule"].Int("unlock_child")
            && Children.Count(child => !child.IsKnight) < Info.Int("BedCount")
            && Random.NextDouble() < chance)
        {
            var closeness = visited[^1].Closeness;
            var quality = Random.Pick(
                Rules.GetOrAdd("qualities"), row =>
                    row.Value.Int("closeness") <= closeness ? row.Value.Int("weight") : 0);
            visits[^1]!["Qual"] = AddChild(visited[^1].Id, quality.Value.Int("Qual")).Record.Int("Qual");
        }
        return visits;
    }

    /// <summary>Visits companions chosen at random.</summary>
    public JsonArray VisitRandom(int count)
    {
        var all = Companions is { Count: > 0 } joined ? joined : throw new RefusalException("lover_20");
        RandomVisits.Change(-Math.Max(1, count));
        return Visit([.. Enumerable.Range(0, count).Select(_ => Random.Pick(all))]);
    }

    public Child AddChild(string companionId, int quality)
    {
        var children = Info.GetOrAdd("OffspringList");
        var record = Child.Newborn(
            player.Tx, $"{player.Id}-{children.Count + 1}", quality, Random.Next(Child.Boy, Child.Girl + 1));
        (record["MumId"], record["TrainNum"], record["TrainCD"]) =
            (companionId, Tables["lord_power"].Int("train.power_restore"), player.Now);
        children[record.Text("OffspringId")] = record;
        return new Child(player, record);
    }

    public void BuyBed()
    {
        var beds = Info.Int("BedCount") + 1;
        if (!Tables["child_posistion"].ContainsKey($"posistion_{beds}"))
            throw new RefusalException("child_SpaceLimit");
        player.ChangeGoods("D", -Tables["child_posistion"].Long($"posistion_{beds}"));
        Info["BedCount"] = beds;
    }

    /// <summary>
    /// Plays the cup game for roses; returns whether the player won. After three losses in a row there are two cups
    /// instead of three.
    /// </summary>
    public bool PlayCups(Companion companion, int roses)
    {
        var owned = player.GetOwnedAmount("ROSES");
        var stakes = Tables["love_game"]
            .LastOrDefault(row => row.Value.Int("min") <= owned && owned <= row.Value.Int("max")).Value;
        if (!stakes.At("multiple").Amounts().Any(stake => stake.Amount == roses))
            throw new RefusalException("Rose_event_game2");
        // Lets the player go on if no companion can become closer, because tasks ask for the game.
        if (Companions.Exists(static other => !other.IsClosest))
            companion.CheckNotClosest();
        player.ChangeGoods("ROSES", -roses);
        var hasWon = Random.Next(Info.Int("guessLoseCount") >= 3 ? 2 : 3) == 0;
        Info["guessWinCount"] = hasWon ? Info.Int("guessWinCount") + 1 : 0;
        Info["guessLoseCount"] = hasWon ? 0 : Info.Int("guessLoseCount") + 1;
        companion.AddCloseness(roses * Rules.Int(hasWon ? "cups_won" : "cups_lost"));
        player.CountDeed(Deed.LoverGame, roses);
        return hasWon;
    }

    public void SetGuard(Companion companion, string hero)
    {
        player.GetHero(hero);
        if (companion.Id == Companion.FirstId
            || Tables["kuv_hero"].Int(hero + ".gender") == companion.Record.Int("sex"))
            throw RefusalException.Impossible();
        if (hero == player.LordHero || IsGuard(hero))
            throw new RefusalException("msg_hero_garde3");
        companion.Record["GuardHeroID"] = hero;
    }

    /// <summary>
    /// Whether the player has made a hero the guard of a companion. Ignores the hero who represents the lord, although
    /// he always guards the first companion.
    /// </summary>
    public bool IsGuard(string hero) => Companions.Exists(companion => companion.Record.Text("GuardHeroID") == hero);

    /// <summary>
    /// Returns the properties that a hero gains in battle by guarding a companion; null if he guards none. They grow
    /// with his level and quality.
    /// </summary>
    public JsonNode? GuardBonus(Hero hero) => Companions.Exists(companion => hero.Id
            == (companion.Id == Companion.FirstId ? player.LordHero : companion.Record.Text("GuardHeroID")))
        ? Tables["hero_guard"]
            .TakeWhile(tier => tier.Value.Int("lv") <= hero.Level && tier.Value.Int("quality") <= hero.Quality)
            .LastOrDefault().Value.At("effect")
        : null;

    private Companion GetCompanion(string id) => new(player, id, Info.GetOrAdd("PYList." + id));
}
