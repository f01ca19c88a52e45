namespace Movra.Game;

/// <summary>
/// The panel of an empty cell. The player can camp there, move the castle there or build an alliance flag.
/// </summary>
public partial class UIMapBlockInfo() : TilePanel(MAP_TP.NULL)
{
    private const float MaxDistanceToAllianceCentre = 50;
    private const int FlagRowOffset = 4;

    private int m_type => data.GetInt("type");

    private bool IsProvince => m_type == EnumKingdom.TITLE_WONDER_PROVINCE;

    private static ServerListController Servers => Player.Need<ServerListController>();

    private static string? FlagErrorKey => !Union.IsR4R5 ? "msg_leaderNofficer_only"
        : Union.GetUnionBuildingByType(MAP_TP.GUILD_BASE) is not { Count: > 0 } ? "build_forteresse_clan"
        : null;

    public static void Show(int k, int x, int y) =>
        MapPanels.Show("MapBlockInfoUI",
            JsonTree.Create("k", k, "x", x, "y", y, "type", MapMgr.instance.GetTileProperty(x, y, "type")));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (HasPlayer)
            Store.GetSubJsonTree("group")?.Remove("posLinkClicked");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubUnionController.BuildingsChanged, UpdateFlagButton);
        Listen(ZubUnionController.UnionChanged, UpdateFlagButton);
        OnTap("TransferBtn", OnTransfer);
        OnTap("Btn", () =>
        {
            if (IsProvince)
                UIRule.Show(RULE_TYPE.WONDER_PROVINC, "", "word_ruleDescription");
            else if (!IsAbroad && World.CheckCanMarchTemple(x, y, MARCH_TP.MARCH_TP_OCCUPY, true))
                Camp(CellPosition);
        });
        OnTap("buildFlagBtn", () =>
        {
            if (!Check(FlagErrorKey == null, FlagErrorKey!))
                return;
            UIWorldMap.ShowAndMove(x, y + FlagRowOffset, true, 0, null, "UB9", true);
            CloseUI();
        });
    }

    private void Camp(JsonTree position) => UISelectArmyToMarch.Show(MARCH_TP.MARCH_TP_OCCUPY, position, formation =>
    {
        SendMarchToFreeCell(position, MARCH_TP.MARCH_TP_OCCUPY, formation);
        CloseUI();
    });

    protected override void Fill()
    {
        PlayOpenSound("click_mouse");
        var (name, tip) = m_type switch
        {
            EnumKingdom.TITLE_DISABLED => ("word_lake", "teleport_function_1"),
            EnumKingdom.TITLE_WONDER_PROVINCE => ("teleport_function_7", "teleport_function_8"),
            EnumKingdom.TITLE_WONDER_LAND => ("teleport_function_5", "teleport_function_6"),
            EnumKingdom.TITLE_BOUNDARY => ("map_boundry", null),
            EnumKingdom.TITLE_WATER =>
                (GlobalManager.IS_ANCIENT ? "word_black_river1" : "word_black_river", "teleport_function_1"),
            EnumKingdom.TITLE_MOUNTAIN => ("word_mountain", "teleport_function_1"),
            _ => ("public_tile_name_0", "teleport_function_1"),
        };
        SetNameByKey(name);
        SetSprite("BlockIcon", MapMgr.instance.GetTileID(0, x, y).ToString(CultureInfo.InvariantCulture));
        SetSprite("TileIcon", m_type == EnumKingdom.TITLE_MOUNTAIN ? "mountains_1" : "null");
        SetText("KingTip", tip == null ? "" : Text(tip, k));

        var isHabitable = m_type == EnumKingdom.TITLE_normal || IsProvince;
        var banKey = !isHabitable || !IsAbroad ? null : Servers.IsAncientWarServer(k) switch
        {
            2 or 3 => "unable_immigrate_ancient1",
            1 => "unable_immigrate_ancient2",
            _ => Servers.CheckIsCrossWarTime(k) ? "crossbattle_tips3" : null,
        };
        SetActive("state_des", banKey != null);
        SetText("state_des", banKey == null ? "" : Text(banKey));
        SetActive("BtnInfo", isHabitable && banKey == null);
        xButton("Btn").SetTextKey(IsProvince ? "teleport_function_9" : "teleport_function_3");
        xWidget<Widget>("Btn").SetGrey(IsAbroad && !IsProvince);
        xButton("TransferBtn").SetTextKey(IsAbroad ? "teleport_function_24" : "teleport_function_2");
        var allianceCentre =
            new Vector2(Store.GetInt("group.union_center_pos.x"), Store.GetInt("group.union_center_pos.y"));
        SetActive("light",
            Store.GetBool("group.posLinkClicked")
            && Vector2.Distance(allianceCentre, new Vector2(x, y)) < MaxDistanceToAllianceCentre);

        SetActive("buildFlagBtn",
            GlobalManager.IS_NEW_MAP && k == PlayerInfo.k_lord
            && !Player.GetCrossWarController().IsJoinCrossWar(false));
        UpdateFlagButton();
        xButton("buildFlagBtn").SetTextKey(GlobalManager.IS_ANCIENT ? "build_flag_expedition" : "build_flag_clan");
        SetActive("unionFlag", m_type != EnumKingdom.TITLE_WONDER_LAND);
    }

    private void UpdateFlagButton() => xWidget<Widget>("buildFlagBtn").SetGrey(FlagErrorKey != null);
}
