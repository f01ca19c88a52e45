using System.Numerics;
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Heroes;

public sealed class LordTests() : PlayerTest("""
    {"maincity":{"building_list":{"1":{"build_lv":8},"21":{"build_id":"B22","build_lv":20,"build_idu":"21"}}},"lord":{"lv":20},
     "user_info":{"score":{"D":9000}},"heroView":{"had":{"H1":{"lv":1}}},
     "bagView":{"item_list":{"LMAT1_1":40,"LMAT2_1":19,"LMAT2_2":1,"LMAT3_2":2,"LMAT1_2":1,"LMAT4_2":1,"GEM1_1":23,
       "SPDF4":1,"MOUNT_SEAL":20,"SUIT_THREAD":8}}}
    """)
{
    private const string SwordId = "LEQ1_2_1";

    private static readonly string[] s_comparedPaths =
        ["user_info.score", "bagView.item_list", "update_buff", "pokedex", "genius_point", "genius_page", "BlackList",
            "notice_setting",
            "Rideview.on",
         "Rideview.grade", "Rideview.special", "lord.equip_on", "lord.equip_bag", "lord.sword", "lord.dress",
         "lord.dressOn", "lord.head", "lord.country_code"];

    private MainActorController LordController => Player.GetMainActorController();
    private EquipController ForgeController => Player.Need<EquipController>();
    private GemController Gems => Player.Need<GemController>();
    private GuideController RedPointController => Player.GetGuideController();

    [Fact]
    public void Equipment_with_a_gem_that_a_player_forges_and_wears_survives_a_restart()
    {
        var powerBefore = LordController.sword;
        UIForgeBuildingEntry.Show();
        Click(Screen("ForgeBuildingEntryUI"), "AllEquip");
        var cells = Screen("ForgeAllEquipUI").xWidget<XList>("xlist");
        Assert.Equal(["LEQ3_2_1", "LEQ2_2_1", SwordId, "LEQ4_2_1"],
            cells.Select(cell => cell.GetWidget<XZubViewBox>("vb").m_itemId));
        var cell = cells[2];
        Click(cell.Object.Need("foegeBtn"));
        Click(Screen("ForgeEquipUI"), "btn_diamond_forge");
        WaitFor(() => !IsOpen("ForgeEquipUI"));
        UIMgr.instance.CloseAllUI();

        UIMgr.instance.ShowUI("UIMainUI");
        Click(Screen("UIMainUI"), "LordIcon");
        Click(Screen("LordNewUI"), "btnEquip");
        Click(Screen("LordInfoUI"), "EquipList/2");
        Click(Screen("LordEquipBagUI"), "EquipBtn");
        Click(Screen("LordEquipBagUI").xWidget<XList>("EquipDetail/Gem")[0].Object);
        Click(Screen("GemSetBagUI").xWidget<XList>("gemList")[0].Object);
        Click(Screen("GemSetBagUI"), "UpgradeBtn");
        WaitForMessage("GEM_tips2");

        StopServer();
        RestartServer();
        var lord = Request("IndexAction.run").res.GetSubJsonTree("lord")!;
        Assert.Equal(
            (SwordId, "GEM1_1", powerBefore + 150),
            (lord.GetString("equip_on.2.id"), lord.GetString("equip_on.2.gem.1"), lord.GetInt("sword")));
    }

    [Fact]
    public void A_gem_goes_into_the_piece_that_the_player_taps_even_if_he_wears_another_one()
    {
        ForgeController.EquipForging(2, SwordId, null, false);
        ForgeController.EquipForging(2, "LEQ2_2_1", null, false);
        ForgeController.SetLordEquip("E2", null, false);
        WaitFor(() => ForgeController.GetEquipOnPosition("E2") == 2);

        UIGemEquipList.Show("SetBtn");
        Click(Screen("GemEquipListUI").xWidget<XList>("equipList")[1].Object);
        Click(Screen("GemSetBagUI").xWidget<XList>("gemList")[0].Object);
        Click(Screen("GemSetBagUI"), "UpgradeBtn");
        WaitForMessage("GEM_tips2");
        Assert.Equal("GEM1_1", ForgeController.GetEquipByIduInBag("E1").GetGemInSlot(1));
    }

    [Fact]
    public void Combining_again_during_the_animation_uses_up_no_lower_materials()
    {
        UIEquipMaterial.Show("LMAT2_1", UIEquipMaterial.Type.Synthetic);
        Click(Screen("EquipMaterialUI"), "SyntheticBtn");
        WaitFor(() => Player.GetZubItemController().GetItemCount("LMAT2_1") == 3);
        Click(Screen("EquipMaterialUI"), "SyntheticBtn");

        Assert.False(IsOpen("SyntheticLordEqMaterialBox"));
        Assert.Equal((3, 5), (GetOwnedCount("LMAT2_1"), GetOwnedCount("LMAT2_2")));
    }

    [Fact]
    public void Every_action_leaves_client_and_server_with_the_same_lord()
    {
        var (costumeController, mountController, talentController) =
            (Player.Need<SuitController>(), Player.GetZubMountController(), Player.Need<LordGeniusController>());
        (string, Action)[] actions =
        [
            ("forge", () => ForgeController.EquipForging(1, SwordId, null, false)),
            ("speed up", () => ForgeController.UseSpeedItemForForging("SPDF4", 1, null, 404, false)),
            ("wear", () => ForgeController.SetLordEquip("E1", null, false)),
            ("socket a gem", () => Gems.GemSet("1", null, "GEM1_1", "E1", null, false)),
            ("forge at once", () => ForgeController.EquipForging(2, "LEQ2_2_1", null, false)),
            ("swap", () => ForgeController.SetLordEquip("E2", null, false)),
            ("combine materials", () => ForgeController.ItemCompose("LMAT2_2", 1, null, false)),
            ("advance a piece", () => ForgeController.EquipUpgrade(2, SwordId, null, false)),
            ("remove a gem in the bag", () => Gems.GemSet("2", "1", "GEM1_1", "E1", null, false)),
            ("socket a gem in the bag", () => Gems.GemSet("1", null, "GEM1_1", "E1", null, false)),
            ("break down with a gem", () => ForgeController.EquipDecompose(EquipController.InBag, "E1", null, false)),
            ("break down what is worn", () => ForgeController.EquipDecompose(2, "E2", null, false)),
            ("split a material", () => ForgeController.ItemDecompose("LMAT3_2", 1, null, false)),
            ("combine four gems", () => Gems.GemCompose(4, "GEM1_1", null, false)),
            ("combine gems across levels", () =>
                Gems.GemCompose("GEM1_1", 3, 1, 1, reply => Items.AddItemData(reply.GetSubJsonTree("gemAft")!, false))),
            ("upgrade a costume", () =>
            {
                foreach (var part in Enumerable.Range(1, 4))
                    costumeController.UpgradeSuitPartStar($"SUIT1_{part}", null);
                costumeController.UpgradeSuitStar("1", _ =>
                    costumeController.GetSuitActivatyProgress(new XUIEventCallback(null, null)));
            }),
            ("first mount", () => mountController.UpgradeNormalMount(null)),
            ("rare mount", () => mountController.ExchangeSpecialMount("101", null)),
            ("dismount", () => mountController.UpgradeMountOn("101", "101", ZubMountController.Dismount, null)),
            ("unlock a page of talents", () => talentController.GeniusPageUnlock(2, null, false)),
            ("rename the page", () => talentController.GeniusPageRename(2, "Peace", null)),
            ("clothes", () => LordController.BuyFashion(["F11", "F12"], null)),
            ("avatar", () => LordController.ChangeAvatar("H1", null)),
            ("flag", () => LordController.ChangeCountryCode("FR", null)),
            ("notification settings", () => LordController.reqNoticeSetting(3, 1, null)),
        ];
        GlobalManager.IS_NEW_MAP = true;
        var previousData = CompareWithServer("sign in");
        foreach (var (actionName, action) in actions)
        {
            action();
            var newData = CompareWithServer(actionName);
            Assert.False(newData.SequenceEqual(previousData), actionName + ": nothing happened");
            previousData = newData;
        }
    }

    [Fact]
    public void The_lord_appears_in_his_new_costume_until_the_player_takes_it_off()
    {
        UILordNew.Show();
        var ownLook = GetShownLord();
        Assert.Equal("outfit-1", GetLookAfterTap());
        Assert.Equal(ownLook, GetLookAfterTap());

        string GetLookAfterTap()
        {
            Click(Screen("LordNewUI"), "btnSkin");
            Click(Screen("SkinUI"), "btn");
            Screen("SkinUI").CloseUI();
            return GetShownLord();
        }

        string GetShownLord()
        {
            var model = Screen("LordNewUI").xWidget<XModelPreviewer>("lordModel").loadModel;
            WaitFor(() => model.isLoadOver);
            return model.model!.Name;
        }
    }

    [Fact]
    public void The_server_refuses_invalid_requests()
    {
        Assert.Equal("ok", Request("ItemAction.equipForging", "type", 1, "eq_id", SwordId).error);
        (string Action, object[] Form, string ErrorCode)[] cases =
        [
            ("ItemAction.equipForging", ["type", 1, "eq_id", "LEQ1_1_1"], "msg_code_301"),
            ("LordAction.setLordEquip", ["equip_idu", "E1"], "msg_Forging_cant_wear"),
            ("ItemAction.equipDecompose", ["equip_idu", "E1"], "msg_Forging_cant_wear"),
            ("ItemAction.lordItemCompose", ["item_id", "LMAT1_4", "item_num", 1], "notice_material_short"),
            ("ItemAction.lordItemDecompose", ["item_id", "LMAT1_1", "item_num", 1], "msg_impossible_check"),
            ("GemAction.gemSet", ["type", 1, "position", 2, "gem", "GEM1_1", "equip_idu", "E1"], "word_slotFull"),
            ("GemAction.gemSet", ["type", 2, "position", 1, "gem", "GEM1_9", "equip_idu", "E1"],
                "msg_impossible_check"),
            ("GemAction.gemCompose", ["gemBef", "GEM1_1", "gemAftLv", 4, "gemAftNum", 1], "msg_code_1412"),
            ("LordAction.pokedexEnhance", ["suit", "1"], "msg_code_102"),
            ("RideAction.mounts", ["type", 1, "grade", 3], "mount_tips8"),
            ("LordAction.setLordFashion", ["fashion_json", "[F11]"], "msg_impossible_check"),
            ("LordAction.batchBuyLordFashion", ["fashion_json", "[F41]"], "msg_code_102"),
            ("LordAction.changeAvatar", ["avatar_id", "H7"], "msg_impossible_check"),
            ("LordAction.geniusPageSwitch", ["page_id", 2], "msg_impossible_check"),
        ];
        Assert.Equal(cases.Select(testCase => testCase.ErrorCode),
            cases.Select(testCase => Request(testCase.Action, testCase.Form).error).ToList());
    }

    [Fact]
    public void The_forge_checks_requirements_and_updates_its_red_points()
    {
        ForgeController.AddEquipsToEquipBagData(
            JsonTree.Parse(
                """{"a":{"id":"LEQ1_3_1"},"b":{"id":"LEQ1_1_1"},"c":{"id":"LEQ1_1_3"},"d":{"id":"LEQ1_4_6"}}"""));
        Host.Run(0.1f);
        (string Id, bool IsAdvance, string ErrorCode)[] cases =
        [
            (SwordId, false, ""), ("LEQ1_3_1", true, ""), (SwordId, true, "msg_Inadequate_Equ"),
            ("LEQ1_4_1", false, "msg_Inadequate_Equ_lv1"), ("LEQ1_1_1", true, "msg_Inadequate_Equ_2"),
            ("LEQ1_4_6", true, "Next Config Not Found Id:LEQ1_4_6"),
            ("LEQ4_1_1", false, "msg_code_102"), ("LEQ3_1_1", false, "notice_material_short"),
        ];
        Assert.Equal(cases.Select(testCase => testCase.ErrorCode),
            cases.Select(testCase => ForgeController.CheckEquipCanUpgrade(testCase.Id, out var errorCode, 1,
                testCase.IsAdvance, false) ? "" : errorCode));
        Assert.Equal(999, EquipController.GetRealForgeTime(1200));
        Assert.Equal("""{"LMAT2_2":1,"LMAT2_1":12}""",
            ForgeController.SyntheticNeedMaterial("LMAT2_3", 1, true).ToString());

        string[] redPointKeys = ["B22.can_advance.idu.a", "B22.can_advance.site.3", "lord.equip.can_equip.3"];
        Assert.All(redPointKeys, redPointKey => Assert.True(RedPointController.IsNeedHandle(redPointKey), redPointKey));
        Assert.False(RedPointController.IsNeedHandle("lord.equip.can_equip.4"),
            "a piece above the lord's level can't be worn");
        ForgeController.RemoveEquipFromEquipBagData("a");
        Host.Run(0.1f);
        Assert.All(redPointKeys, redPointKey =>
            Assert.False(RedPointController.IsNeedHandle(redPointKey), redPointKey));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Combined_gems_count_once_if_the_server_updates_them_during_the_animation(bool closesScreen)
    {
        GlobalManager.IS_NEW_MAP = true;
        UIGemCompose.Show("GEM1_1");
        var screen = Screen("GemComposeUI");
        Click(screen, "ComposeBtn");
        WaitFor(() => GetOwnedCount("GEM1_1") == 3);
        InTransaction(static tx => tx.GetPlayer(1).Gain(new JsonObject { ["GEM1_2"] = 1 }));
        WaitFor(() => GetOwnedCount("GEM1_2") == 6);
        if (closesScreen)
            screen.CloseUI();
        Host.Run(2);
        Assert.Equal(6, GetOwnedCount("GEM1_2"));
    }

    [Fact]
    public void A_list_of_levels_for_one_gem_isnt_still_open_for_the_next_one()
    {
        UIGemCompose.Show("GEM1_1");
        var screen = Screen("GemComposeUI");
        Click(screen, "SelectLvBtn");
        Assert.True(screen.xSubObject("SelectLvPanel").ActiveSelf);
        screen.CloseUI();
        UIGemCompose.Show("GEM2_1");
        Assert.False(Screen("GemComposeUI").xSubObject("SelectLvPanel").ActiveSelf);
    }

    [Fact]
    public void The_strip_of_gems_shows_the_selected_one_until_the_player_scrolls()
    {
        GlobalManager.IS_NEW_MAP = true;
        for (var level = 2; level <= 8; level++)
            Items.SetItemData($"GEM2_{level}", 4);
        UIGemCompose.Show("GEM1_1");
        var screen = Screen("GemComposeUI");
        var gems = screen.xWidget<XList>("GemList");
        Assert.True(IsSelectedGemVisible());
        gems.Object.GetComponentInParent<ScrollView>()!.ResetPosition();
        Items.SetItemData("GEM3_8", 4);
        Host.Run(1);
        Assert.False(IsSelectedGemVisible());
        Click(screen, "ComposeBtn");
        WaitFor(() => GetOwnedCount("GEM1_1") == 3);
        Host.Run(2);
        Assert.True(IsSelectedGemVisible());

        bool IsSelectedGemVisible() =>
            Monkey.Monkey.IsReachable(gems.Single(static box => box.Object.Need("selected").ActiveSelf).Object);
    }

    [Fact]
    public void The_list_of_titles_shows_the_one_that_the_lord_wears()
    {
        Player.GetLordTitleController().SetLordTitle("6");
        UILordTitle.Show();
        Assert.True(Monkey.Monkey.IsReachable(Screen("LordTitleUI").xWidget<XList>("titles").Last().Object));
    }

    [Fact]
    public void The_grid_of_gems_makes_room_for_a_gems_panel_until_it_closes()
    {
        for (var level = 2; level <= 9; level++)
            foreach (var kind in (string[])["GEM1", "GEM2", "GEM3"])
                Items.SetItemData($"{kind}_{level}", 1);
        UIGemEquipList.Show("SyntBtn");
        var screen = Screen("GemEquipListUI");
        var grid = screen.xWidget<ScrollView>("Scroll View");
        var (lastGem, gem) = (screen.xWidget<XList>("gemList")[24].Object, screen.xWidget<XList>("gemList")[7].Object);
        Click(lastGem);
        Click(lastGem);
        Click(gem);
        // Time enough for the grid to spring back.
        Host.Run(1);
        Assert.True(grid.IsOutOfBounds);
        Click(gem);
        Assert.False(grid.IsOutOfBounds);

        Click(gem);
        PointerEvents.Current.Move(Monkey.Monkey.PixelOf(gem));
        PointerEvents.Current.Scroll(Vector2.UnitY);
        Assert.False(screen.xSubObject("EquipPopDetail").ActiveSelf);
    }

    [Fact]
    public void A_dropped_picture_becomes_the_portrait_and_other_files_are_refused()
    {
        var path = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid():N}.png");
        UIChangeHeadIcon.Show();
        Screen("ChangeHeadIconUI");
        File.WriteAllText(path, "no picture");
        Engine.Input.InputState.Current.DropFile(path);
        WaitForMessage("photo_unfit");

        File.WriteAllBytes(path, new Engine.Assets.Bitmap(300, 200).ToPng());
        Engine.Input.InputState.Current.DropFile(path);
        Click(Screen("ChangePhotoUI"), "okBtn");
        File.Delete(path);
        Click(Screen("ChangeHeadIconUI"), "okBtn");
        WaitFor(() => LordController.lordHead);
    }

    [Fact]
    public void The_last_picture_of_a_large_folder_can_be_chosen()
    {
        var folder = Directory.CreateDirectory(Path.Combine(Host.Options.DataFolder, "Pictures")).FullName;
        Environment.SetEnvironmentVariable("XDG_PICTURES_DIR", folder);
        for (var i = 100; i < 500; i++)
            File.WriteAllText(Path.Combine(folder, $"{i}.png"), "");
        var chosenPath = "";
        UIPictureFiles.Show(path => chosenPath = path);
        var screen = Screen("PictureFilesUI");
        screen.xWidget<ScrollView>("scroll").ScrollTo(0, 1, instant: true);
        Host.Run(0.1f);
        Click(screen.xSubObject("399"));
        Assert.Equal(Path.Combine(folder, "499.png"), chosenPath);
    }

    [Theory]
    [InlineData(2000, 1000, true, true, 9000, 9000, 150, 0, 300)]
    [InlineData(2000, 1000, false, false, 440, 290, 374, 224, 76)]
    [InlineData(2000, 1000, true, false, 250, 180, 150, 180, 120)]
    [InlineData(40, 60, false, true, -50, 500, 0, 10, 40)]
    public void The_crop_area_stays_a_square_within_the_picture(
        int width, int height, bool isRight, bool isTop, int x, int y, int left, int bottom, int side)
    {
        var square = CropSquare.Fit(width, height, 600, 700).WithCorner(isRight, isTop, x, y);
        Assert.Equal((left, bottom, side), (square.X, square.Y, square.Side));
    }

    private static IEnumerable<string> Flatten(string path, JsonNode? node) => node switch
    {
        JsonObject tree => tree.SelectMany(member => Flatten($"{path}.{member.Key}", member.Value)),
        _ => $"{node}" is "" or "0" ? [] : [$"{path}={node}"],
    };

    private List<string> Flatten(JsonTree player)
    {
        var data = JsonNode.Parse(player.ToString());
        var forgeEndTime = player.GetInt("maincity.building_list.21.eq_f_t");
        return [.. s_comparedPaths.SelectMany(path =>
            Flatten(path, path.Split('.').Aggregate(data, (node, key) => node?[key])))
            .Append($"forge={forgeEndTime}")
            .Order()];
    }

    private List<string> CompareWithServer(string actionName)
    {
        Host.Run(0.05f);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        var (clientData, serverData) = (Flatten(Store.m_jsonTree), Flatten(Request("IndexAction.run").res));
        Assert.True(clientData.SequenceEqual(serverData),
            $"{actionName}: the client has [{string.Join(", ", clientData.Except(serverData))}], "
                + $"the server [{string.Join(", ", serverData.Except(clientData))}]");
        return serverData;
    }
}
