using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Heroes;

/// <summary>
/// Checks that client and server have the same data after each action on heroes. The client calculates many of the
/// changes by itself.
/// </summary>
public sealed class HeroSyncTests() : PlayerTest("""
    {"user_info":{"score":{"D":9000,"G":9000,"HEP":900000,"M":900000,"H_DUST":900}},"lord":{"lv":30},
     "bagView":{"item_list":{"H1S":90,"H2S":10,"H3S":20,"H4S":20,"H5S":10,"H21S":20,"HEROS1":5,"BREACH":50,"HEXP2":9,"EQEXP3":9,
       "RUNE":10,"MEDAL1":7},
       "hero_equip_new":{"a":{"id":"HEQ1_1","num":1,"exp":0},"b":{"id":"HEQ1_1_3","num":1,"exp":0},"c":{"id":"HEQ1_4","num":1,"exp":150},
         "d":{"id":"HEQ2_1","num":1,"exp":0}}}}
    """)
{
    private static readonly string[] s_comparedPaths =
        ["user_info.score", "bagView", "lord.sword", "heroView.had", "hero_slot_view", "fettersView", "update_buff"];

    private HeroController Heroes => Player.GetHeroController();

    private MagicDoorController MagicDoor => Player.GetMagicDoorController();

    private (string Name, Action Run)[] HeroActions =>
    [
        .. ((string[])["H1", "H2", "H3", "H4",
            "H5"]).Select(id => ("summon " + id, (Action)(() => Heroes.SummonHero(id, null)))),
        .. ((string[])["H21", "H1", "H2", "H3",
            "H4"]).Select(id => ("level " + id, (Action)(() => Heroes.HeroUpLv(id, 13, null)))),
        ("feed", () => Heroes.AddHeroExp("H5", JsonTree.Create("HEXP2", 3), null)),
        .. ((string[])["H21", "H4", "H1", "H1", "H1",
            "H1"]).Select(id => ("star " + id, (Action)(() => Heroes.LvUpStar(id, null)))),
        ("bond", () => Player.Need<FettersController>().FettersActionOpen("F1", 1, null, false)),
        ("train", () => Heroes.BreachHero(1, "H1", 0, null)),
        ("breach", () => Heroes.BreachHero(2, "H1", 0, null)),
        ("exchange", () => Heroes.HerosExchang("HEROS1", 4, "H2S", null, false)),
        ("put on", () => Heroes.SetEquip("H21", 1, Items.GetHeroEquip("a")!, null)),
        ("put on the best", () => Heroes.SetAllEquip("H21", null)),
        ("strengthen",
            () => Heroes.HeroEquipUpLv("H21", 4, JsonTree.Create("d", 1), JsonTree.Create("EQEXP3", 5), null)),
        ("take off", () => Heroes.DelEquip("H21", 1, null)),
        ("put on another", () => Heroes.SetAllEquip("H1", null)),
        ("take all off", () => Heroes.DelAllEquip("H1", null)),
        ("combine", () => Heroes.MilitaryCombine("MEDAL2", 2, null)),
        ("unlock a slot", () => MagicDoor.UnlockHeroSlot("RUNE")),
        ("put a hero into the slot", () => MagicDoor.HeroUpToLan("1", "H5")),
        ("reset a strong hero", () => Heroes.reqResetHeroLv("H21", null)),
        ("level the hero again", () => Heroes.HeroUpLv("H21", 12, null)),
        ("take the hero out of the slot", () => MagicDoor.HeroDownFromLan("1", "H5")),
        ("end the slot's cooldown", () => MagicDoor.CleanHeroSlotTime("1")),
    ];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_action_leaves_client_and_server_with_the_same_heroes(bool isReplyLost)
    {
        var previousData = CompareWithServer("sign in");
        foreach (var (actionName, action) in HeroActions)
        {
            if (isReplyLost)
                LoseReply(action);
            else
                action();
            var newData = CompareWithServer(actionName);
            Assert.False(newData.SetEquals(previousData), actionName + ": nothing happened");
            previousData = newData;
        }
        Assert.Equal((2, 1), (Heroes.GetHeroByID("H1")!.GetInt("quality"), Heroes.GetHeroStar("H1")));
    }

    [Fact]
    public void The_temples_skills_strengthen_their_heroes_only()
    {
        var skills = JsonTree.Parse("""{"1":{"level":2},"2":{"level":1}}""");
        Assert.Equal(["attack"], HeroController.GetBattleSkillCp(Heroes.GetHeroByID("H21")!, skills).GetKeys());
    }

    /// <summary>
    /// Returns all values as "path=value". Skips values that are 0 or empty, and those that only the client or only the
    /// server stores.
    /// </summary>
    private static IEnumerable<string> Flatten(string path, object? node) => node switch
    {
        JsonTree tree => tree.Where(member => tree.HaveOwnValue(member.Key))
            .SelectMany(member => Flatten($"{path}.{member.Key}", member.Value)),
        _ when $"{node}" is "" or "0" || path.Split('.')[^1] is "unid" or "soldier_id" or "soldier_lv" => [],
        _ => [$"{path}={node}"],
    };

    private static HashSet<string> Flatten(JsonTree player) =>
        [.. s_comparedPaths.SelectMany(path => Flatten(path, player.GetObject(path)))];

    private HashSet<string> CompareWithServer(string actionName)
    {
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Assert.All(Heroes.GetOwnHeros(_ => true),
            hero => Assert.Equal(hero.GetInt("sword"), HeroController.GetHeroSword(hero)));
        var (clientData, serverData) = (Flatten(Store.m_jsonTree), Flatten(Request("IndexAction.run").res));
        Assert.True(clientData.SetEquals(serverData),
            $"{actionName}: the client has [{string.Join(", ", clientData.Except(serverData))}], "
                + $"the server [{string.Join(", ", serverData.Except(clientData))}]");
        return serverData;
    }
}
