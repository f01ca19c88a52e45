namespace Movra.Game;

/// <summary>
/// Base class of the panels that show what is on a map cell. Handles the picture, name, bookmark and chat link.
/// </summary>
/// <param name="kind">The type of object that the panel shows; NULL for an empty cell, which has no details to
/// request.</param>
public abstract class TilePanel(MAP_TP kind) : WorldScreen
{
    private const string CellKey = "mapCellData";

    private string m_name = "", m_otherName = "";
    private MAP_TP m_shownType;

    /// <summary>
    /// The cell's details from the server. Until they arrive, the data with which the panel was opened.
    /// </summary>
    protected JsonTree data { get; private set; } = JsonTree.Empty;

    /// <summary>Whether the panel shows the cell's details.</summary>
    protected bool IsFilled { get; private set; }

    /// <summary>Whether the cell has changed since the panel was opened.</summary>
    protected bool HasChanged { get; private set; }

    protected int k => data.GetInt("k");

    protected int x => data.GetInt("x");

    protected int y => data.GetInt("y");

    protected JsonTree CellPosition => MapRecords.CreatePosition(k, x, y);

    /// <summary>The map's record of the cell. If the map has none, the record that came with the details.</summary>
    protected JsonTree? Cell => World.GetMapGridData(k, x, y) ?? data.GetSubJsonTree("cell");

    /// <summary>Text in front of the cell's name in a chat link.</summary>
    protected virtual string LinkPrefix => "";

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent(UIWorldMap.Screen, "TouchTipHide");
    }

    [Callable]
    public void OnDetail(JsonTree detail)
    {
        data = detail;
        SetDetailsShown(true);
        xWidget<XUnionFlag>("unionFlag").UpdateFlagStatus(k, x, y, kind == MAP_TP.RES ? kind : MAP_TP.NULL);
        Fill();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("BookMark", () => UIWorldBookMark.Show(data));
        CloseOnTap("Notice",
            () => UIChat.Show($"[url='event:KINGDOM_POS,{k},{x},{y}']{LinkPrefix}{m_name} ({PositionText(data)})[-]"));
        xSubObject("OtherName").SetListener(() => SetNames(m_otherName, m_name));
        HandleMessage(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, message => OnCellChanged(message.SubTree(CellKey)));
    }

    /// <summary>
    /// Registers a handler for messages about the cell. The handler is only called while the cell's details are shown.
    /// </summary>
    protected void HandleMessage(short message, Action<JsonTree> handler) =>
        Player.Need<ZubMsgDispatch>().RegisterHandler(message, this, e =>
        {
            if (IsActive() && IsFilled && (e.ps.GetSubJsonTree(CellKey) ?? e.ps).GetPosition() == data.GetPosition())
                handler(e.ps);
        });

    protected override void Draw() => ShowCell(Args, kind, kind == MAP_TP.NULL ? Args : null);

    /// <param name="detail">The details to show; null to request them from the server.</param>
    protected void ShowCell(JsonTree record, MAP_TP type, JsonTree? detail)
    {
        (data, m_shownType, HasChanged) = (record, type, false);
        SetText("pos", PositionText(data));
        if (detail != null)
        {
            OnDetail(detail);
            return;
        }
        SetDetailsShown(false);
        // Shows the position instead of the name until the details arrive.
        SetNames(PositionText(data));
        SetSprite("TileIcon", "null");
        RequestDetail();
    }

    protected void RequestDetail() =>
        World.ReqGetMapGridDetail(k, x, y, this, m_shownType, reply => WhileOpen(OnDetail).Callback(reply.ps));

    /// <summary>Plays a sound when the panel opens, but not when it is updated because the cell has changed.</summary>
    protected void PlayOpenSound(string sound)
    {
        if (!HasChanged)
            PlaySound(sound);
    }

    protected abstract void Fill();

    /// <summary>
    /// Shows the cell's name from a text key. If the game isn't in English, also shows the English name.
    /// </summary>
    protected void SetNameByKey(string key, string level = "") =>
        SetNames(Text(key) + level, LocalizationMgr.languageShortCode == "en" ? "" : Text(key + "_en") + level);

    protected void SetNames(string name, string otherName = "")
    {
        (m_name, m_otherName) = (name, otherName);
        SetText("title", name);
        SetText("OtherName", otherName);
        SetActive("OtherName", otherName != "");
    }

    protected void ShowTile(int tile) => SetSprite("TileIcon", tile.ToString(CultureInfo.InvariantCulture));

    protected void GreyOutAbroad(params ReadOnlySpan<string> buttons)
    {
        foreach (var button in buttons)
            xWidget<Widget>(button).SetGrey(IsAbroad);
    }

    /// <summary>
    /// Sets up a button that sends a march. A tap has no effect while the player is viewing another kingdom, and only
    /// shows a message if the rules for temple islands forbid the march.
    /// </summary>
    protected void OnMarchTap(string button, MARCH_TP type, Action onAllowed) => OnTap(button, () =>
    {
        if (CheckCanMarch(CellPosition, type))
            onAllowed();
    });

    /// <summary>Lets the player choose an army, sends it and closes the panel.</summary>
    protected void ChooseArmy(MARCH_TP selectionType, MARCH_TP marchType, int attacks = -1, JsonTree? heroes = null)
    {
        var target = CellPosition;
        UISelectArmyToMarch.Show(selectionType, target, formation =>
        {
            SendMarch(target, marchType, formation, attacks);
            CloseUI();
        }, heroes);
    }

    protected void Scout()
    {
        UIWorldScout.Show(data);
        CloseUI();
    }

    protected void Rally() => Rally(null);

    protected void Rally(JsonTree? presets)
    {
        CloseUI();
        UIWorldRallySelectTime.Show(k, x, y, presets);
    }

    /// <summary>Shows when a monster or lair vanishes, and closes the panel then.</summary>
    /// <param name="detail">The details of the monster or lair. It stays if they have no "endTime".</param>
    protected void ShowTimeLeft(string countdown, JsonTree detail)
    {
        var vanishes = detail.ContainsKey("endTime");
        SetActive("TimeLeft", vanishes);
        CountDown(countdown, detail.GetInt("endTime") - Now, vanishes ? () => CloseWithMessage() : null);
    }

    protected void CloseWithMessage(string message = "msg_target_disappeared")
    {
        ShowMessage(message);
        CloseUI();
    }

    /// <summary>
    /// Returns the home kingdom of a lord or alliance in the ancient realm, such as "(#12)". Returns "" for the
    /// player's own kingdom, for the kingdom of the cell, and outside the ancient realm.
    /// </summary>
    protected string OriginText(int homeKingdom) =>
        GlobalManager.IS_ANCIENT && homeKingdom > 0 && homeKingdom != k && homeKingdom != World.GetSourceKidInAncient()
        ? $"(#{homeKingdom})" : "";

    /// <summary>
    /// Shows a lord in the widgets of the template "tilelord". Keeps requesting the details, because the server doesn't
    /// announce changes of a lord's strength.
    /// </summary>
    protected void ShowLord(JsonTree lord, string kingdom, string allianceKingdom = "")
    {
        var (tag, rank) = (lord.GetString("gSName"), lord.GetInt("guildOrder"));
        SetNames(WithAllianceTag(tag, lord.GetString("name")));
        DrawPortrait(Object, lord, "LordIcon");
        SetText("LordStrength", NameValue("strength", UnionTexts.FormatAmount(lord, "power")));
        SetText("Kill", NameValue("boss_kill", UnionTexts.FormatAmount(lord, "killNum")));
        SetText("VipLv", lord.GetInt("vipLv"));
        SetText("UnionTip",
            Text("teleport_function_38",
                tag == ""
                ? Text("word_notHaveing") : allianceKingdom + WithAllianceTag(tag, lord.GetString("gFName"))));
        SetText("KingTip", Text("teleport_function_39", kingdom));
        ShowBadge("UnionLeaderIcon", rank == 0 ? null : ZubUnionController.GetUnionDutyIcon(rank), () =>
            Text($"guild_title_{(rank == 1 ? 6 : rank)}"));
        Poll(RequestDetail);
    }

    /// <param name="image">The badge's sprite; null to hide the badge.</param>
    protected void ShowBadge(string badge, string? image, Func<string> tip)
    {
        SetActive(badge, image != null);
        if (image == null)
            return;
        xButton(badge).SetButtonSpriteName(image);
        OnTap(badge, () => UITip.ShowTextTip(tip()));
    }

    /// <summary>
    /// Called when the cell has changed. Closes the panel if the cell no longer has the same type of object on it;
    /// otherwise requests the object's details again.
    /// </summary>
    private void OnCellChanged(JsonTree cell)
    {
        var isSameType = cell.CellType() == m_shownType;
        HasChanged = true;
        if (kind == MAP_TP.NULL)
        {
            if (!isSameType)
                CloseUI();
        }
        else if (isSameType)
        {
            RequestDetail();
        }
        else
        {
            CloseWithMessage();
        }
    }

    private void SetDetailsShown(bool isShown)
    {
        IsFilled = isShown;
        SetActive("Container", isShown);
        SetActive("TileTools", isShown);
        SetActive("tcpLoading", !isShown);
    }
}
