namespace Movra.Game;

/// <summary>Base of the panels of a cell: its picture and name, the bookmark and the link for the chat.</summary>
/// <param name="kind">What the server is asked about; for an empty cell nothing is.</param>
public abstract class TilePanel(MAP_TP kind) : WorldScreen
{
    private const string CellKey = "mapCellData";

    private string m_name = "", m_otherName = "";
    private MAP_TP m_shown;

    /// <summary>What the server has told of the cell; until then the screen's arguments.</summary>
    protected JsonTree data { get; private set; } = JsonTree.Empty;

    protected bool IsFilled { get; private set; }

    /// <summary>Whether the cell has changed since the panel was opened.</summary>
    protected bool HasChanged { get; private set; }

    protected int k => data.GetInt("k");

    protected int x => data.GetInt("x");

    protected int y => data.GetInt("y");

    protected JsonTree Place => MapRecords.At(k, x, y);

    /// <summary>Its record on the map, or the one that came with the details.</summary>
    protected JsonTree? Cell => World.GetMapGridData(k, x, y) ?? data.GetSubJsonTree("cell");

    /// <summary>What stands before its name in the chat.</summary>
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
        SetFilled(true);
        xWidget<XUnionFlag>("unionFlag").UpdateFlagStatus(k, x, y, kind == MAP_TP.RES ? kind : MAP_TP.NULL);
        Fill();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("BookMark", () => UIWorldBookMark.Show(data));
        CloseOnTap("Notice",
            () => UIChat.Show($"[url='event:KINGDOM_POS,{k},{x},{y}']{LinkPrefix}{m_name} ({PlaceText(data)})[-]"));
        xSubObject("OtherName").SetListener(() => ShowNames(m_otherName, m_name));
        Hear(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, news => Follow(news.SubTree(CellKey)));
    }

    /// <summary>Hears a message about the cell while its details are shown.</summary>
    protected void Hear(short message, Action<JsonTree> handler) =>
        Player.Need<ZubMsgDispatch>().RegisterHandler(message, this, e =>
        {
            if (IsActive() && IsFilled && (e.ps.GetSubJsonTree(CellKey) ?? e.ps).Place() == data.Place())
                handler(e.ps);
        });

    protected override void Draw() => ShowCell(Args, kind, kind == MAP_TP.NULL ? Args : null);

    /// <param name="detail">Null to ask the server for it.</param>
    protected void ShowCell(JsonTree place, MAP_TP type, JsonTree? detail)
    {
        (data, m_shown, HasChanged) = (place, type, false);
        SetText("pos", PlaceText(data));
        if (detail != null)
        {
            OnDetail(detail);
            return;
        }
        SetFilled(false);
        // Until its name has come, the cell goes by its place.
        ShowNames(PlaceText(data));
        SetSprite("TileIcon", "null");
        AskForDetail();
    }

    protected void AskForDetail() =>
        World.ReqGetMapGridDetail(k, x, y, this, m_shown, reply => WhileOpen(OnDetail).Callback(reply.ps));

    /// <summary>The sound of what stands there, when the panel opens.</summary>
    protected void PlayOpenSound(string sound)
    {
        if (!HasChanged)
            PlaySound(sound);
    }

    protected abstract void Fill();

    /// <summary>Names the cell by a text, and in English besides for those who play in another language.</summary>
    protected void NameByKey(string key, string level = "") =>
        ShowNames(Text(key) + level, LocalizationMgr.languageShortCode == "en" ? "" : Text(key + "_en") + level);

    protected void ShowNames(string name, string otherName = "")
    {
        (m_name, m_otherName) = (name, otherName);
        SetText("title", name);
        SetText("OtherName", otherName);
        SetActive("OtherName", otherName != "");
    }

    protected void ShowTile(int tile) => SetSprite("TileIcon", tile.ToString(CultureInfo.InvariantCulture));

    protected void GreyAbroad(params ReadOnlySpan<string> buttons)
    {
        foreach (var button in buttons)
            xWidget<Widget>(button).SetGrey(IsAbroad);
    }

    /// <summary>A button that sends a march: it does nothing abroad, or where the temples forbid it.</summary>
    protected void OnMarch(string button, MARCH_TP type, Action go) => OnTap(button, () =>
    {
        if (MayMarch(Place, type))
            go();
    });

    /// <summary>Lets the player choose an army, sends it and closes the panel.</summary>
    protected void ChooseArmy(MARCH_TP chosenAs, MARCH_TP sentAs, int attacks = -1, JsonTree? heroes = null)
    {
        var place = Place;
        UISelectArmyToMarch.Show(chosenAs, place, formation =>
        {
            March(place, sentAs, formation, attacks);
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

    protected void CloseWithMessage(string message = "msg_target_disappeared")
    {
        ShowMessage(message);
        CloseUI();
    }

    /// <summary>In the ancient realm, the kingdom that a stranger has come from; he may live there.</summary>
    protected string Origin(int home) =>
        GlobalManager.IS_ANCIENT && home > 0 && home != k && home != World.GetSourceKidInAncient() ? $"(#{home})" : "";

    /// <summary>Fills the part "tilelord". The map doesn't tell how his strength changes.</summary>
    protected void ShowLord(JsonTree lord, string kingdom, string allianceKingdom = "")
    {
        var (tag, rank) = (lord.GetString("gSName"), lord.GetInt("guildOrder"));
        ShowNames(Tagged(tag, lord.GetString("name")));
        DrawFace(Object, lord, "LordIcon");
        SetText("LordStrength", NameValue("strength", UnionTexts.Amount(lord, "power")));
        SetText("Kill", NameValue("boss_kill", UnionTexts.Amount(lord, "killNum")));
        SetText("VipLv", lord.GetInt("vipLv"));
        SetText("UnionTip",
            Text("teleport_function_38",
                tag == "" ? Text("word_notHaveing") : allianceKingdom + Tagged(tag, lord.GetString("gFName"))));
        SetText("KingTip", Text("teleport_function_39", kingdom));
        ShowBadge("UnionLeaderIcon", rank == 0 ? null : ZubUnionController.GetUnionDutyIcon(rank), () =>
            Text($"guild_title_{(rank == 1 ? 6 : rank)}"));
        Poll(AskForDetail);
    }

    /// <param name="image">Null hides it.</param>
    protected void ShowBadge(string badge, string? image, Func<string> tip)
    {
        SetActive(badge, image != null);
        if (image == null)
            return;
        xButton(badge).SetButtonSpriteName(image);
        OnTap(badge, () => UITip.ShowTextTip(tip()));
    }

    /// <summary>Others fight, gather and build there while the player looks at it.</summary>
    private void Follow(JsonTree cell)
    {
        var isThere = cell.CellType() == m_shown;
        HasChanged = true;
        if (kind == MAP_TP.NULL)
        {
            if (!isThere)
                CloseUI();
        }
        else if (isThere)
        {
            AskForDetail();
        }
        else
        {
            CloseWithMessage();
        }
    }

    private void SetFilled(bool isFilled)
    {
        IsFilled = isFilled;
        SetActive("Container", isFilled);
        SetActive("TileTools", isFilled);
        SetActive("tcpLoading", !isFilled);
    }
}
