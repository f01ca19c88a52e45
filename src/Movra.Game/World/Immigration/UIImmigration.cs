/*
 * Shows three conditions for the move (resources, marches and union) and carries it out with a
 * teleport item. Show loads ChangeKidRuleInfo before the screen opens, because the item cost and
 * the list of the account's lords are read from it. UpdateUI redraws when items, resources, union
 * or marches change. A tap leads to Move, which refuses, asks or goes straight on;
 * RequestImmigration then sends the request, and ResponseImmigration brings the local data up to
 * date.
 */
namespace Movra.Game;

/// <summary>Lets the player move his castle into another kingdom.</summary>
public class UIImmigration : WorldScreen
{
    private const string NoviceTeleport = "TRANSFER_NOVICE";
    private const int MaxAbandonedCastleLevel = 10;

    private static readonly string[] resList = ["R", "S", "W", "I", "G"];

    private string itemId => Args.GetString("itemId");

    private int needNum => itemId == NoviceTeleport ? 1 : Store.GetInt("ChangeKidRuleInfo.costItemNum");

    /// <summary>
    /// The novice teleport always passes, whatever the item count; its needed number of 1 is only
    /// displayed.
    /// </summary>
    private bool HasEnoughItems => itemId == NoviceTeleport || Items.GetItemCount(itemId) >= needNum;

    /// <summary>
    /// One resource above its sheltered amount is enough; an equal amount doesn't count. This only
    /// leads to a warning, and doesn't disable the button as IsMoveBlocked does.
    /// </summary>
    private static bool HasTooManyResources =>
        resList.Any(code => Store.GetInt64("user_info.score." + code) > City.GetShelteredRes(code));

    private static bool IsMoveBlocked => World.marchQueueList.Count > 0 || Union.isJoinUnion;

    /// <param name="arguments">The teleport item ("itemId") and the castle's new position ("k", "x" and "y").</param>
    public static void Show(JsonTree arguments) =>
        World.ReqChangeKidRuleInfo(arguments.GetInt("k"), _ => UIMgr.instance.ShowUI("ImmigrationUI", arguments));

    [Callable]
    public void UpdateUI()
    {
        SetText("ItemName", Text(ConfigManager.Table("item").GetString(itemId + ".name")));
        xWidget<XZubViewBox>("vb").SetItem(itemId, Items.GetItemCount(itemId));
        ShowCondition("ResourcesInfo", !HasTooManyResources, "Maincity_319", "Maincity_318");
        ShowCondition("UnionInfo", World.marchQueueList.Count == 0, "Maincity_321", "Maincity_320");
        ShowCondition("ImmigrationInfo", !Union.isJoinUnion, "not_join_clan", "impossible_immigrate_joined");
        SetText("NeedNum", "[B19201]" + Text("mail_function_363", HasEnoughItems ? needNum : $"[BB0303]{needNum}"));
        // The caption offers buying only when items are short and nothing else blocks the move.
        // While a march or a union blocks it, the button reads as use but is disabled.
        xButton("Btn").SetTextKey(HasEnoughItems || IsMoveBlocked ? "word_use" : "word_buy");
        xButton("Btn").Enabled = !IsMoveBlocked;
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, BagPath, "user_info.score", "group.gid");
        OnMarchesChanged(UpdateUI);
        OnTap("Btn", () =>
        {
            if (HasEnoughItems)
                Move();
            else
                UIStoredValueNew.Show("transnational", "msg_chance_immigrant");
        });
    }

    protected override void Draw() => UpdateUI();

    private static void Confirm(string question, StdCallbackFunc onConfirm, string confirmKey = "word_ok") =>
        UIMgr.instance.ShowCloseCustomMessageBox(question, onConfirm, null, "",
            [Text(confirmKey), Text("word_cancel")]);

    private void ShowCondition(string row, bool isMet, string metKey, string unmetKey)
    {
        SetSprite(row + "/icon", isMet ? "tick" : "warning");
        SetText(row + "/Label", isMet ? "[09AC01]" + Text(metKey) : "[BB0303]" + Text(unmetKey));
    }

    /// <summary>
    /// Moves the castle after any necessary confirmation. The account's other lords in the target kingdom can prevent
    /// the move.
    /// </summary>
    private void Move()
    {
        var targetKingdom = Args.GetInt("k");
        // ChangeKidRuleInfo also holds plain values such as costItemNum; OfType keeps only the
        // subtrees, which are the lords.
        var lords = Store.GetSubJsonTree("ChangeKidRuleInfo")?.Values.OfType<JsonTree>().ToList() ?? [];
        var lordsInTarget = lords.FindAll(lord => lord.GetInt("curKid") == targetKingdom);
        // On the new map, a single lord in the target who was born elsewhere stops the move,
        // unless a lord in the current kingdom was born in the target. With target 5 and a lord
        // there born in 3, the move goes on only if a lord now in PlayerInfo.k_lord has bornKid 5.
        // The screen stays open after this refusal.
        if (GlobalManager.IS_NEW_MAP && lordsInTarget is [var onlyLord] && onlyLord.GetInt("bornKid") != targetKingdom
            && !lords.Exists(lord =>
                lord.GetInt("curKid") == PlayerInfo.k_lord && lord.GetInt("bornKid") == targetKingdom))
        {
            ShowMessage(Text("Maincity_313", onlyLord.GetInt("bornKid")), true);
            return;
        }
        // From here on the screen is closed, yet RequestImmigration still reads Args, possibly
        // after a confirmation. The first case that fits wins: two or more lords in the target
        // refuse the move, one lord on the old map must be given up, and only then do unsheltered
        // resources matter.
        CloseUI();
        if (lordsInTarget.Count > 1)
            ShowMessage("notice_impossible_immigrate", true);
        else if (!GlobalManager.IS_NEW_MAP && lordsInTarget is [var other])
            ConfirmGivingUpLord(other);
        else if (HasTooManyResources)
            Confirm(Text("Maincity_323"), RequestImmigration);
        else
            RequestImmigration();
    }

    private void ConfirmGivingUpLord(JsonTree lord)
    {
        // A castle of level 10 can still be given up after a confirmation that names it; from
        // level 11 the dialog leads to writing a mail instead, and no move is requested.
        if (lord.GetInt("B1Lv") > MaxAbandonedCastleLevel)
            Confirm(
                Text("Maincity_311"),
                static () => UIStrongestUnionWriteEmail.Show("6", Text("mail_function_182"), "", "mail_function_181"),
                "Maincity_312");
        else
            Confirm(
                Text("Maincity_309") + "\n"
                + Text("Maincity_310", Markup.Escape(lord.GetString("name")), lord.GetInt("B1Lv"), lord.GetInt("D")),
                RequestImmigration);
    }

    private void RequestImmigration()
    {
        var (k, x, y) = Args.GetPosition();
        // Only a player in the peace state is kept off wonder province tiles; without it, the tile
        // type isn't looked up.
        if (Check(!Buffs.IsPeaceState()
            || MapMgr.instance.GetTileProperty(x, y, "type") != EnumKingdom.TITLE_WONDER_PROVINCE, "msg_peace_forest"))
            World.ReqImmigration(k, x, y, itemId, ResponseImmigration);
    }

    /// <summary>
    /// Updates the player's data after the move. The castle's position and the number of items are updated elsewhere.
    /// </summary>
    private static void ResponseImmigration(XEvent e)
    {
        ShowMessage("word_transfer_suc");
        // Without cell data in the reply, the success message still shows, but the local data
        // stays as it was.
        if (e.ps.GetSubJsonTree("mapCellData") is not { IsEmpty: false } castle)
            return;
        // The moved lord is found by his old kingdom, so this must run while PlayerInfo.k_lord
        // still holds it.
        Store.GetSubJsonTreeList("serverInfo.user_server")
            .Find(lord => lord.GetInt("curKid") == PlayerInfo.k_lord)?.SetInt("curKid", castle.GetInt("k"));
        City.GetMainCity();
        // Both screens are told to refresh only after this reply.
        World.ReqCombienAction(static _ =>
        {
            UIMgr.instance.OnEvent(UIWorldMap.Screen, "UpdateCrossServerInfo");
            UIMgr.instance.OnEvent("UIMainUI", "UpdateFunctionButton");
        });
    }
}
