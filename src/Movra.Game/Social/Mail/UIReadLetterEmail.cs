namespace Movra.Game;

/// <summary>Shows a mail from the game, with its rewards or, for a battle report, both sides of the battle.</summary>
public class UIReadLetterEmail : SocialScreen
{
    private const int MilitaryTechType = 1;

    private static string InstituteSlotId =>
        GlobalManager.main_actor!.GetZubCityController().GetBuildIduByIdSortByLv("B19");

    private JsonTree ShownMail => Args.SubTree("data");

    /// <summary>Opens a mail in the screen for its kind.</summary>
    /// <param name="mail">The mail; null to load it first.</param>
    public static void Show(string mailId, int mailType, JsonTree? mail)
    {
        if (mail is null)
            Mail.ReadMail(mailType, mailId, loadedMail => Show(mailId, mailType, loadedMail));
        else if (mail.GetInt("tp") != MailTab.Personal)
            Open("ReadLetterEmailUI", "mailId", mailId, "mailType", mailType, "data", mail);
        else if (mail.GetString("param.type") == "group_merge")
            UIReadUnionMergeEmail.Show(JsonTree.Create("mailId", mailId, "mailType", mailType, "data", mail));
        else
            UIReadPersonEmail.Show("", mail, null);
    }

    /// <summary>
    /// Shows a battle report that another lord has shared, without the buttons to share or save it.
    /// </summary>
    public static void ShowShared(JsonTree mail) => Open("ReadLetterEmailUI", "data", mail);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("GoBtn", () => Links.Follow(MailText.FindLink(ShownMail)!));
        OnTap("ShareBtn", () => UIEmailShare.Show(ShownMail));
        OnTap("TechBtn", static () =>
            UITechnologyTech.Show(MilitaryTechType, "Institute_2", TechRules.Table.SubTree($"{MilitaryTechType}"),
                InstituteSlotId, ""));
        OnTap("CollectEmailBtn", () => Mail.DoCollectEmail(Args.GetInt("mailType"), Args.GetString("mailId"), _ =>
        {
            ShowStar(true);
            ShowMessage("mail_function_3");
        }));
    }

    protected override void Draw()
    {
        var report = ShownMail.SubTree("report");
        var isOwnMail = Args.GetString("mailId") != "";
        xWidget<Sprite>("emblem").SetSpriteName(MailText.GetIcon(ShownMail));
        var sharedBody = isOwnMail ? null : MailText.GetSharedBody(ShownMail);
        SetText("subject", sharedBody == null ? MailText.GetTitle(ShownMail) : Text("mail_content_battleShare"));
        SetText("date",
            XDateEx.UnixTimeStampToDateTime(ShownMail.GetInt("date")).ToString("yyyy-MM-dd HH:mm",
                CultureInfo.InvariantCulture));
        SetText("Desc",
            (sharedBody ?? MailText.GetBody(ShownMail))
                + (report.GetKeys().Contains("wall") ? "\n" + Text("mail_wall", $"{report.GetInt("wall"):N0}") : "")
                + (isOwnMail && MailText.ReportsDeadSoldiers(ShownMail) ? "\n" + Text("mail_no_beds") : ""));
        var (goods, caption) = GetGoods(report);
        List<string> ids = [.. goods.GetKeys().Where(id => goods.GetInt(id) > 0)];
        SetActive("goods", ids.Count > 0);
        SetActive("caption", ids.Count > 0 && !report.IsEmpty);
        SetText("caption", Text(caption));
        List("goods").Refill(ids, (box, id) => box.Need<XZubViewBox>().SetItem(id, goods.GetInt(id)));
        List("sides").Refill([.. GetForces("attackers"), .. GetForces("defenders")], DrawForce);
        SetActive("GoBtn", MailText.FindLink(ShownMail) is not null);
        xButton("GoBtn").SetTextKey(MailText.GetLinkTextKey(ShownMail));
        SetActive("ShareBtn", isOwnMail && !report.IsEmpty);
        // After the player has scouted an enemy, offers the technologies that strengthen the player's soldiers.
        SetActive("TechBtn", isOwnMail && IsScouting(report) && InstituteSlotId != "");
        SetActive("CollectEmailBtn", isOwnMail);
        ShowStar(ShownMail.GetInt("is_collected") == 1);
        xWidget<ScrollView>("scroll").ResetPosition();

        IEnumerable<(string, JsonTree)> GetForces(string side) =>
            report.GetSubJsonTreeList(side).Select(force => (side, force));
    }

    /// <summary>
    /// Returns the goods to list and their caption: resources that a scout saw, rewards that came with the mail, or
    /// plundered resources.
    /// </summary>
    private (JsonTree Goods, string Caption) GetGoods(JsonTree report) =>
        report.GetSubJsonTree("resources") is { } scouted ? (scouted, "mail_exposed")
        : ShownMail.SubTree("reward") is { IsEmpty: false } reward ? (reward, "mail_loot")
        : (report.SubTree("loot"), "mail_plundered");

    private void ShowStar(bool isCollected) =>
        xWidget<Sprite>("CollectEmailBtn/icon").SetSpriteName(isCollected ? "image_xingxing" : "image_xingxingdi");

    private void DrawForce(SceneObject card, (string Side, JsonTree Force) entry)
    {
        var force = entry.Force;
        var tag = entry.Force.GetString("tag");
        var report = ShownMail.SubTree("report");
        var hasNoSoldiers = force.SubTree("soldiers").IsEmpty;
        // A scout's report shows only one side, which has no losses.
        var isBattle = !IsScouting(report);
        card.GetWidget<Sprite>("banner").SetSpriteName(entry.Side == "attackers" ? "card_red" : "card_blue");
        card.SetTextKey("role", "mail_" + entry.Side);
        card.SetText("leader", WithAllianceTag(tag, "") + MailText.TranslateWord(force.GetString("name")));
        card.SetActive("face", force.GetString("head") != "");
        if (force.GetString("head") != "")
            DrawPortrait(card, force);
        card.SetActive("columns", !hasNoSoldiers);
        // Monsters and guards have no portrait and no list of soldiers, only a total strength.
        var isMonsterOrGuard = force.GetString("head") == "";
        card.SetActive("nobody", hasNoSoldiers && (isBattle || !isMonsterOrGuard));
        card.SetText("nobody",
            isMonsterOrGuard
            ? Text("mail_might",
                UnionTexts.FormatAmount(report, entry.Side == "attackers" ? "attack_might" : "defence_might"))
            : Text("mail_nobody"));
        card.SetActive("losses", isBattle);
        var heroes = force.SubTree("heroes");
        card.SetActive("heroes", !heroes.IsEmpty);
        card.GetWidget<XList>("heroes").Fill(heroes.GetKeys(),
            (cell, id) => cell.Need<Label>().Text = $"{FindName("hero", id)} Lv.{heroes.GetInt(id)}");
        card.GetWidget<XList>("troops").Fill(force.SubTree("soldiers").GetKeys(), (row, id) =>
        {
            row.SetText("troop", FindName("soldier", id));
            foreach (var column in (string[])["soldiers", "wounded", "dead"])
                row.SetText(column, UnionTexts.FormatAmount(force.SubTree(column), id));
            row.SetActive("losses", isBattle);
        });
    }

    private static bool IsScouting(JsonTree report) => !report.IsEmpty && !report.GetKeys().Contains("attackers");

    private static string FindName(string table, string id) =>
        Text(ConfigManager.GetConfig(table, id)?.GetString("name") ?? id);
}
