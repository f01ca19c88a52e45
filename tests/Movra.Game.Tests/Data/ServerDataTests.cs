/*
 * Checks how ZubPropController merges server replies into the property store. The constructor
 * mounts a small item configuration, creates the managers and controllers that the merge relies
 * on, and fills the store with a known player. A test then passes in a reply with the name of its
 * action and compares one part of the store, or the recorded events, with what is expected.
 */
using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;

namespace Movra.Game.Tests.Data;

public class ServerDataTests : HostTest
{
    private readonly PropController _store;
    private readonly ZubPropController _player;
    private readonly List<string> _events = [];

    public ServerDataTests()
    {
        var files = new MemorySource();
        files.Add("config/item.json", """{"1001":{"type":1},"63001":{"type":63},"9001":{"type":1}}""");
        // The files are mounted before ConfigManager is created, so the item table is there when
        // it looks for it.
        AssetStore.Current.Mount(files);
        new SceneObject("root").AddComponent<ConfigManager>();
        new SceneObject("ui").AddComponent<UIMgr>();
        new SceneObject("queue").AddComponent<UIShowQueueMgr>();
        var actor = new SceneObject("actor");
        actor.AddComponent<EventController>();
        _store = actor.AddComponent<PropController>();
        // The starting values that the expected results build on. `k` equals `lord.k`, so this
        // player is not cross-server.
        _store.m_jsonTree = JsonTree.Parse("""
            {"uidk":"12_7","k":12,"lord":{"k":12,"lv":4,"name":"Wulf","sword":100},"user_info":{"score":{"G":5,"W":7}},
             "bagView":{"item_list":{"1001":3},"hero_equip_new":{"e1":{"id":"9001"}}},"themeActivity":{"theme_item_num":1},
             "soldier_list":{"1":10,"2":20}}
            """)!;
        _player = actor.AddComponent<ZubPropController>();
        actor.AddComponent<TaskController>();
        actor.AddComponent<HeroController>();
        actor.AddComponent<GuideController>();
        Host.RunFrame(0.02f);
        // Registered after the first frame, so events from the start of the components are not
        // recorded.
        _store.SetPropertyChangeEventListener("bagView.item_list.1001", null, e => _events.Add(e.eventName));
        _store.SetPropertyChangeEventListener("task_data.grow_task", null, e => _events.Add(e.eventName));
    }

    /// <summary>
    /// Each row gives a reply, a path in the store and the expected content there. `money` replaces
    /// the whole score, so W disappears, whereas `resItem` changes G alone and keeps W. For items,
    /// `num` is the new total and 0 removes the entry, while `diff` is added to counters: 1 + 2 + 1
    /// gives a `theme_item_num` of 4. If an item occurs twice, the later entry wins. The two new
    /// heroes with sword 30 and 40 raise the lord's sword from 100 to 130.
    /// </summary>
    [Theory]
    [InlineData("""{"money":{"G":9}}""", "user_info.score", """{"G":9}""")]
    [InlineData("""{"lord":{"lv":5}}""", "lord", """{"k":12,"lv":5,"name":"Wulf","sword":100}""")]
    [InlineData("""{"lord_lv":6,"lord_sword":1}""", "lord", """{"k":12,"lv":6,"name":"Wulf","sword":1}""")]
    [InlineData("""{"soldier_list":{"2":5}}""", "soldier_list", """{"1":10,"2":5}""")]
    [InlineData("""{"train_data":{"t":1}}""", "wall_data", """{"traps_data":{"t":1}}""")]
    [InlineData("""{"resItem":[{"itemId":"G","num":50,"diff":45,"tp":1}]}""", "user_info.score", """{"G":50,"W":7}""")]
    [InlineData("""{"resItem":[{"itemId":"G","num":50,"diff":45,"tp":1}]}""", "growth_stat", """{"39":{"G":45}}""")]
    [InlineData("""{"syncItem":[{"itemId":"1001","num":0},{"itemId":"63001","num":4,"diff":2},{"itemId":"63001","num":5,"diff":1}]}""",
        "bagView.item_list", """{"63001":5}""")]
    [InlineData("""{"syncItem":[{"itemId":"63001","num":4,"diff":2},{"itemId":"63001","num":5,"diff":1}]}""",
        "themeActivity",
        """{"theme_item_num":4}""")]
    [InlineData("""
        {"syncItem":[{"itemId":"9001","num":0,"heroEq":{"unid":"e1"}},
                     {"itemId":"9001","num":1,"heroEq":{"unid":"e2","exp":1}},
                     {"itemId":"9001","num":1,"heroEq":{"unid":"e2","exp":5}}]}
        """,
        "bagView.hero_equip_new", """{"e2":{"id":"9001","exp":5,"num":1}}""")]
    [InlineData("""
        {"syncItem":[{"itemId":"h1","num":1,"newHeroInfo":{"id":"101","sword":30}},
                     {"itemId":"h2","num":1,"newHeroInfo":{"id":"102","sword":40}}]}
        """,
        "lord", """{"k":12,"lv":4,"name":"Wulf","sword":130}""")]
    [InlineData("""{"syncItem":[{"itemId":"h1","num":1,"newHeroInfo":{"id":"101","sword":30}}]}""", "heroView.had.101",
        """{"id":"101","battle_on":0,"lv":1,"exp":0,"star":1,"max_star":5,"military_lv":1,"skills":{},"lock":"","skill_m":{},"""
        + """ "quality":1,"brech":0,"sword":30,"fairy_":{},"hero_pos":0,"soldier_id":"S1","soldier_lv":1,"soldier_num":0,"""
        + """ "soldier_max_num":0,"fsword":30,"soul_stone":0}""")]
    public void Reply_updates_the_store(string reply, string path, string expected)
    {
        _player.UpdatePropertySet(JsonTree.Parse(reply), "HeroAction.summonHero");

        // Parsing the expected text and writing it out again gives both sides the same formatting.
        Assert.Equal(JsonTree.Parse(expected)!.ToString(), _store.m_jsonTree.GetJson(path));
    }

    [Fact]
    public void Reading_an_old_mail_does_not_lower_the_lords_level()
    {
        // The action name decides: `lord_lv` 2 is below the stored 4 and is ignored for a mail,
        // yet `lord_exp` from the same reply is taken over.
        _player.UpdatePropertySet(JsonTree.Parse("""{"lord_lv":2,"lord_exp":8}"""), "MailAction.readMail");

        Assert.Equal((4, 8), (_store.GetInt("lord.lv"), _store.GetInt("lord.exp")));
    }

    [Fact]
    public void Listeners_are_called_for_growth_tasks_first_and_for_removed_items()
    {
        _player.UpdatePropertySet(
            JsonTree.Parse("""{"syncItem":[{"itemId":"1001","num":0}],"grow_task":{"1":1}}"""), "1083");
        // A missing reply must be accepted and must not cause further events.
        _player.UpdatePropertySet(null, "1083");

        // The growth task comes first although `syncItem` stands before it in the reply, and the
        // item's listener is called even though its entry was removed.
        Assert.Equal(["property_change.task_data.grow_task", "property_change.bagView.item_list.1001"], _events);
        Assert.False(_player.isCrossServer);
        Assert.Equal("12_7", ZubPropController.uidk);
    }
}
