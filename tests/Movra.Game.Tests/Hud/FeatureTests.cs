/*
 * Checks which features are unlocked, what the tip of a locked one says and which menu buttons are
 * listed. Each test calls CreatePlayerWith first, which installs the feature table, applies
 * changes to a lord of level 5 with a castle of level 5, and fills Features. The table's rows each
 * isolate a rule, so a change to one row can alter the expected lists of another test.
 */
namespace Movra.Game.Tests.Hud;

public sealed class FeatureTests : GameTest
{
    private const string FeatureTable = """
        {
          "MENU": { "need_build": "B1", "build_lv": 5, "type_mobile": [1], "direction": 2, "weight": 2, "icon": "menu" },
          "CHILD": { "farther_entrance": "MENU", "need_build": "B1", "build_lv": 9, "weight": 2, "open": 1 },
          "HIDDEN_CHILD": { "farther_entrance": "MENU", "need_build": "B1", "build_lv": 9, "weight": 1 },
          "OLD_LORD": { "need_build": "B1", "lord_lv": 20, "type_mobile": [1, 3], "direction": 2, "weight": 1, "reminder": 1 },
          "NO_BUILDING": { "lord_lv": 1 },
          "CLOSED": { "need_build": "B1", "open": 2 },
          "STAFF": { "need_build": "B1", "gm_see": 1 },
          "MAIN_TASK": { "need_build": "B1", "task_id": "MQ_1" },
          "ODD_TASK": { "need_build": "B1", "task_id": "later" },
          "ARENA": { "farther_entrance": "CLOSED", "lord_lv": 3 },
          "KINGDOM_SALE": { "need_build": "B1" },
          "AVENGER": { "need_build": "B1" },
          "GIFT": { "need_build": "B1" }
        }
        """;

    /// <summary>
    /// Is null until CreatePlayerWith has run.
    /// </summary>
    private FeatureController Features { get; set; } = null!;

    /// <summary>
    /// After the expected result come pairs of a path and a value for the player's data. CHILD
    /// needs its own castle level 9 and an unlocked MENU, so closing MENU locks it even at level 9.
    /// ARENA is open although its parent CLOSED isn't, and UNKNOWN, which has no row, counts as
    /// unlocked.
    /// </summary>
    [Theory]
    [InlineData("UNKNOWN", true)]
    [InlineData("MENU", true)]
    [InlineData("CHILD", false)]
    [InlineData("CHILD", true, "maincity.building_list.1.build_lv", 9)]
    [InlineData("CHILD", false, "maincity.building_list.1.build_lv", 9, "function_unlock.MENU.open", 2)]
    [InlineData("OLD_LORD", false)]
    [InlineData("OLD_LORD", true, "lord.lv", 20)]
    [InlineData("NO_BUILDING", false)]
    [InlineData("CLOSED", false)]
    [InlineData("STAFF", false)]
    [InlineData("STAFF", true, "admin", true)]
    [InlineData("MENU", false, "function_unlock.MENU.open", 2)]
    [InlineData("CLOSED", true, "function_unlock.CLOSED.gm_see", 1, "admin", true)]
    [InlineData("MAIN_TASK", false)]
    [InlineData("ODD_TASK", true)]
    [InlineData("ARENA", true)]
    [InlineData("KINGDOM_SALE", false)]
    [InlineData("KINGDOM_SALE", true, "kingdomSale.last_time", 3600)]
    [InlineData("AVENGER", true, "revenge_pay.pay_id", "7", "revenge_pay.last_time", "700")]
    [InlineData("AVENGER", false, "revenge_pay.pay_id", "7", "revenge_pay.last_time", "-700")]
    [InlineData("GIFT", true, "payment_first.quick_last_time", int.MaxValue)]
    [InlineData("GIFT", false, "payment_first.quick_last_time", int.MaxValue, "payment_first.quick_fn", 1)]
    public void Unlocked_features_depend_on_the_table_the_server_and_special_rules(string id, bool isUnlocked,
        params object[] playerChanges)
    {
        CreatePlayerWith(playerChanges);
        Assert.Equal(isUnlocked, Features.CheckFeatureIsUnlock(id));
    }

    [Fact]
    public void Unlock_tip_names_the_requirement_of_the_topmost_locked_menu()
    {
        // At castle level 3 MENU is locked too, so the tip for CHILD names MENU's level 5 and not
        // its own 9.
        CreatePlayerWith("maincity.building_list.1.build_lv", 3);
        Assert.Equal("Castle 5", Features.GetUnlockTip("MENU"));
        Assert.Equal("Castle 5", Features.GetUnlockTip("CHILD"));
        Assert.Equal("Lord 20", Features.GetUnlockTip("OLD_LORD"));
        Assert.Equal("word_funnOpen", Features.GetUnlockTip("CLOSED"));
        Assert.Equal("", Features.GetUnlockTip("UNKNOWN"));
    }

    [Fact]
    public void Menu_buttons_are_listed_by_area_and_in_order()
    {
        CreatePlayerWith();
        // OLD_LORD has weight 1 and so precedes MENU with 2. The last argument restricts the list
        // to unlocked features, which drops OLD_LORD at lord level 5.
        Assert.Equal(["OLD_LORD", "MENU"], Features.getCfgByType(UIMain.City, UIdir.BOTTOM, false));
        Assert.Equal(["MENU"], Features.getCfgByType(UIMain.City, UIdir.BOTTOM, true));
        Assert.Equal(["OLD_LORD"], Features.getCfgByType(UIMain.World, UIdir.BOTTOM, false));
        // CHILD is listed although it is still locked; HIDDEN_CHILD has no "open" entry and is
        // left out.
        Assert.Equal(["CHILD"], Features.getCfgByFatherType("MENU", false));
        Assert.Equal("menu", Features.GetFatherEnterIcon("CHILD"));

        GlobalManager.main_actor!.GetPropController().SetInt("lord.lv", 20);
        Assert.Equal(["OLD_LORD"], Features.GetUnlockFunctionByLordLv(20, select_reminder: true).Keys);
    }

    private void CreatePlayerWith(params object[] changes)
    {
        Files.Add("config/f_funtion_unlock_h5.json", FeatureTable);
        Files.Add("localization/English.json",
            """{"Maincity_259":"{0} {1}","build_name_B1":"Castle","word_lordGrade1":"Lord"}""");
        LocalizationMgr.instance.Start();
        var playerData = JsonTree.Parse(
            """{"lord":{"lv":5},"maincity":{"building_list":{"1":{"build_id":"B1","build_lv":5}}}}""")!;
        // Takes two elements per step, so an odd number of them would throw at the missing value.
        for (var i = 0; i < changes.Length; i += 2)
            playerData.SetObject((string)changes[i], changes[i + 1]);
        // Offers end at the login time plus their last_time: 700 is still ahead, -700 has passed.
        TimeMgr.instance.LoginTime = TimeMgr.instance.GetTimeStamp();
        Features = CreatePlayer(playerData).GetFeatureController();
    }
}
