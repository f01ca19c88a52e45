/*
 * Shows who holds a wonder, its state, effects and rewards, and binds the buttons for the king's
 * powers. Show requests the view first and opens the screen with the reply, the wonder's id and
 * the kingdom in Args, from which the properties read. A sync of the wonder's map cell leads to
 * Reload, which replaces the data in Args and draws everything again.
 */
namespace Movra.Game;

/// <summary>
/// Shows the details of a wonder: its holder and its effects. For the great wonder, it also has buttons for the king's
/// powers.
/// </summary>
public partial class UIWonderDetail : WorldScreen
{
    private const int KingTitleId = 1;
    private const string Green = "[6CD14F]", DefaultHero = "H21";

    /// <summary>
    /// Read from Args at each use, so the listeners bound once in OnStart also see the data that
    /// Reload puts there.
    /// </summary>
    private JsonTree data => Args.SubTree("data");

    private string wonderId => Args.GetString("wonderId");

    private WonderType mtp => Wonders.TypeOf(wonderId);

    private int k => data.GetInt("k");

    /// <summary>
    /// Any status but 0 counts, so a status of 2 is contested as well.
    /// </summary>
    private bool IsContested => data.GetInt("status") != 0;

    public static void Show(int k, int wonderId) =>
        WorldController.GetWonderView(k, wonderId,
            reply => Open("WonderDetailUI", "wonderId", wonderId, "data", reply, "curKid", k));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<ScrollView>("ContainerInfo").ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, this, e =>
        {
            // The message can concern any map cell, so only one at this wonder's position causes a
            // reload, and only while the screen is active.
            if (IsActive() && e.ps.SubTree("mapCellData").GetPosition() == data.GetPosition())
                Reload();
        });
        OnTap("DetailBtn",
            () => UIWonderRule.Show(wonderId, mtp == WonderType.Temple ? data.GetSubJsonTree("temple_list") : null));
        OnTap("kings", UIWonderKings.Show);
        OnTap("Pos", () => GoTo(k, data.GetInt("x"), data.GetInt("y")));
        BindPower("WonderTitle", () => UIKingdomTitle.Show(k, false, ""), allowedInContest: true);
        BindPower("WonderNotice", () => UIKingdomNotice.Show(k));
        BindPower("WonderStrengthen", () => UIKingdomEnhance.Show($"{k}"));
        BindPower("WonderAward", () => UIKingdomReward.Show(k, false, ""));
        // Needs the king's own title as well as the common checks, and then a confirmation. The
        // screen closes only when the reply arrives.
        BindPower("WonderAmnesty", () =>
        {
            if (Check(Lord.titleID == KingTitleId, "clan_power36"))
                ShowConfirm(Text("Maincity_1_4"), () => World.KingdomPardon(k, _ => CloseUI()));
        });

        // Runs the action only if the player isn't abroad and the wonder isn't contested, in that
        // order, so a failed first check skips the second. Only the title button passes
        // allowedInContest and works during a contest.
        void BindPower(string button, Action action, bool allowedInContest = false) => OnTap(button, () =>
        {
            if (Check(!IsAbroad, "Maincity_288") && Check(allowedInContest || !IsContested, "function_unusable"))
                action();
        });
    }

    protected override void Draw()
    {
        UpdateDetailInfo();
        SetActive("Btns", mtp == WonderType.Big);
        SetActive("kings", mtp == WonderType.Big);
        UpdateEffects();
        Wonders.ShowRewards(xSubObject("firstOccupyRewards"), wonderId, !GlobalManager.IS_NEW_MAP ? null
            : data.GetInt("show_reward") switch { 1 => "first_reward", 0 => "own_reward", _ => null });
    }

    /// <summary>
    /// Repeats the request with the kingdom and wonder id that opened the screen, not with the "k"
    /// of the last reply, which can name another kingdom.
    /// </summary>
    private void Reload() => WorldController.GetWonderView(Args.GetInt("curKid"), Args.GetInt("wonderId"), WhileOpen(reply =>
    {
        Args["data"] = reply;
        Draw();
    }), showLoading: false);

    private void UpdateDetailInfo()
    {
        var isHeld = data.GetString("name") != "";
        // An unheld temple on the new map is guarded if "temple_npc" isn't 0. It then shows the
        // guard's text and hero instead of the texts for a wonder without a holder.
        var isGuarded = !isHeld && GlobalManager.IS_NEW_MAP && mtp == WonderType.Temple
            && data.GetInt("temple_npc") != 0;
        SetText("title", Wonders.GetName(wonderId));
        xWidget<Picture>("Picture").ShowPicture(wonderId);
        // Without a crest, the icon's name ends in the number of the wonder's type, as in
        // "wonder_icon_3", so renumbering WonderType would break the link to the sprites.
        SetSprite("OwnerIcon", data.GetString("gImg") is { Length: > 0 } crest ? crest : $"wonder_icon_{(int)mtp}");
        Wonders.ShowState(Object, wonderId, IsContested, data, Reload);
        SetText("Union",
            Text("teleport_function_38", isHeld ? WithAllianceTag(data.GetString("gSName"), data.GetString("gName"))
            : Text(isGuarded ? "word_none" : "word_notHaveing")));
        SetText("Holder", isHeld ? GetHolderText() : isGuarded
            ? $"{Green}{Text("holycity_8")}[-] {Text("word_temple_garde")}"
            : Text("Maincity_167"));
        SetText("Pos", PositionText(data));
        SetText("KingId", Text("teleport_function_39", k));
        SetActive("HeroPreview", isHeld || isGuarded);
        // Nobody is there to show, and the preview has just been hidden.
        if (!isHeld && !isGuarded)
            return;
        var heroId = isHeld ? data.GetString("head") : ConfigManager.Row("temple", wonderId).GetString("hero_head");
        // An id without a row in the hero table falls back to the default hero, so the preview
        // still gets a model path.
        var hero = ConfigManager.GetConfig("hero", heroId) ?? ConfigManager.Row("hero", DefaultHero);
        xWidget<XModelPreviewer>("HeroPreview").PreviewModel(
            hero.GetString("res_path"), hero.GetFloat("scale", 1), new Vector3(0, -70, 0), "", "preview_reveal");
    }

    /// <summary>
    /// Describes the holder as the king, as the owner, or as someone who only occupies the wonder for now.
    /// </summary>
    private string GetHolderText()
    {
        var name = Markup.Escape(data.GetString("name"));
        // Outside contests, small and mid wonders count as owned only on the new map and with
        // "inConnect" equal to 1, while other types need nothing more. An uncontested mid wonder
        // with "inConnect" 0 is thus described as merely occupied.
        var isOwner = !IsContested
            && (mtp is not (WonderType.Small or WonderType.Mid) || GlobalManager.IS_NEW_MAP
            && data.GetInt("inConnect") == 1);
        if (!isOwner)
            return $"{Green}{Text("holycity_8")}[-] {name}";
        // Only the great wonder can make its holder a king, and only once "is_king" is 1. Other
        // owners get the plain wording.
        if (wonderId != Wonders.GreatWonderId || data.GetInt("is_king") != 1)
            return $"{Green}{Text("Maincity_92", name)}[-]";
        // On an ancient war server the king's kingdom is taken from "gKid", and elsewhere it is
        // the wonder's own. If it differs from the kingdom whose view was opened, say 12 against
        // 5, the text speaks of foreign rule.
        var kingdom = Player.Need<ServerListController>().IsAncientWarServer(k) == 1 ? data.GetInt("gKid") : k;
        return $"{Green}{Text(kingdom == Args.GetInt("curKid") ? "kingdom_title_1" : "wonder_foreign_rule")} {name}[-]";
    }
}
