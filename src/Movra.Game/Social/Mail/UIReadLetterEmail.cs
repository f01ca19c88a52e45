namespace Movra.Game;

/// <summary>A letter, with what came with it and the sides of the battle that it reports.</summary>
public class UIReadLetterEmail : SocialScreen
{
    private const int Military = 1;

    private static string Institute => GlobalManager.main_actor!.GetZubCityController().GetBuildIduByIdSortByLv("B19");

    private JsonTree Letter => Args.SubTree("data");

    /// <summary>Opens a mail in the screen for its kind.</summary>
    /// <param name="data">Null to have it read first.</param>
    public static void Show(string mailId, int mailType, JsonTree? data)
    {
        if (data is null)
            Mail.ReadMail(mailType, mailId, mail => Show(mailId, mailType, mail));
        else if (data.GetInt("tp") != MailTab.Personal)
            Open("ReadLetterEmailUI", "mailId", mailId, "mailType", mailType, "data", data);
        else if (data.GetString("param.type") == "group_merge")
            UIReadUnionMergeEmail.Show(JsonTree.Create("mailId", mailId, "mailType", mailType, "data", data));
        else
            UIReadPersonEmail.Show("", data, null);
    }

    /// <summary>Another lord's report, which can only be read.</summary>
    public static void ShowShared(JsonTree mail) => Open("ReadLetterEmailUI", "data", mail);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("GoBtn", () => Links.Follow(MailText.LinkOf(Letter)!));
        OnTap("ShareBtn", () => UIEmailShare.Show(Letter));
        OnTap("TechBtn", static () =>
            UITechnologyTech.Show(Military, "Institute_2", TechRules.Table.SubTree($"{Military}"), Institute, ""));
        OnTap("CollectEmailBtn", () => Mail.DoCollectEmail(Args.GetInt("mailType"), Args.GetString("mailId"), _ =>
        {
            ShowStar(true);
            ShowMessage("mail_function_3");
        }));
    }

    protected override void Draw()
    {
        var report = Letter.SubTree("report");
        var isOwn = Args.GetString("mailId") != "";
        xWidget<Sprite>("emblem").SetSpriteName(MailText.PictureOf(Letter));
        var others = isOwn ? null : MailText.SharedBody(Letter);
        SetText("subject", others == null ? MailText.Title(Letter) : Text("mail_content_battleShare"));
        SetText("date",
            XDateEx.UnixTimeStampToDateTime(Letter.GetInt("date")).ToString("yyyy-MM-dd HH:mm",
                CultureInfo.InvariantCulture));
        SetText("Desc",
            (others ?? MailText.Body(Letter))
                + (report.GetKeys().Contains("wall") ? "\n" + Text("mail_wall", $"{report.GetInt("wall"):N0}") : "")
                + (isOwn && MailText.TellsOfDead(Letter) ? "\n" + Text("mail_no_beds") : ""));
        var (goods, caption) = GoodsOf(report);
        List<string> ids = [.. goods.GetKeys().Where(id => goods.GetInt(id) > 0)];
        SetActive("goods", ids.Count > 0);
        SetActive("caption", ids.Count > 0 && !report.IsEmpty);
        SetText("caption", Text(caption));
        List("goods").Refill(ids, (box, id) => box.Need<XZubViewBox>().SetItem(id, goods.GetInt(id)));
        List("sides").Refill([.. Side("attackers"), .. Side("defenders")], DrawForce);
        SetActive("GoBtn", MailText.LinkOf(Letter) is not null);
        xButton("GoBtn").SetTextKey(MailText.LinkTextOf(Letter));
        SetActive("ShareBtn", isOwn && !report.IsEmpty);
        // Who has seen the enemy thinks of what makes his own soldiers better.
        SetActive("TechBtn", isOwn && IsScouting(report) && Institute != "");
        SetActive("CollectEmailBtn", isOwn);
        ShowStar(Letter.GetInt("is_collected") == 1);
        xWidget<ScrollView>("scroll").ResetPosition();

        IEnumerable<(string, JsonTree)> Side(string side) =>
            report.GetSubJsonTreeList(side).Select(force => (side, force));
    }

    /// <summary>What a scout saw, what came with the letter, or what the enemy took.</summary>
    private (JsonTree Goods, string Caption) GoodsOf(JsonTree report) =>
        report.GetSubJsonTree("resources") is { } seen ? (seen, "mail_exposed")
        : Letter.SubTree("reward") is { IsEmpty: false } reward ? (reward, "mail_loot")
        : (report.SubTree("loot"), "mail_plundered");

    private void ShowStar(bool isCollected) =>
        xWidget<Sprite>("CollectEmailBtn/icon").SetSpriteName(isCollected ? "image_xingxing" : "image_xingxingdi");

    private void DrawForce(SceneObject card, (string Side, JsonTree Force) entry)
    {
        var force = entry.Force;
        var tag = entry.Force.GetString("tag");
        var report = Letter.SubTree("report");
        var isEmpty = force.SubTree("soldiers").IsEmpty;
        // A scout's report has one side only, which has lost nobody.
        var isBattle = !IsScouting(report);
        card.GetWidget<Sprite>("banner").SetSpriteName(entry.Side == "attackers" ? "card_red" : "card_blue");
        card.SetTextKey("role", "mail_" + entry.Side);
        card.SetText("leader", Tagged(tag, "") + MailText.Word(force.GetString("name")));
        card.SetActive("face", force.GetString("head") != "");
        if (force.GetString("head") != "")
            DrawFace(card, force);
        card.SetActive("columns", !isEmpty);
        // Monsters and guards are a might without soldiers.
        var isWild = force.GetString("head") == "";
        card.SetActive("nobody", isEmpty && (isBattle || !isWild));
        card.SetText("nobody",
            isWild ? Text("mail_might", UnionTexts.Amount(report, "defence_might")) : Text("mail_nobody"));
        card.SetActive("losses", isBattle);
        var heroes = force.SubTree("heroes");
        card.SetActive("heroes", !heroes.IsEmpty);
        card.GetWidget<XList>("heroes").Fill(heroes.GetKeys(),
            (cell, id) => cell.Need<Label>().Text = $"{NameOf("hero", id)} Lv.{heroes.GetInt(id)}");
        card.GetWidget<XList>("troops").Fill(force.SubTree("soldiers").GetKeys(), (row, id) =>
        {
            row.SetText("troop", NameOf("soldier", id));
            foreach (var column in (string[])["soldiers", "wounded", "dead"])
                row.SetText(column, UnionTexts.Amount(force.SubTree(column), id));
            row.SetActive("losses", isBattle);
        });
    }

    private static bool IsScouting(JsonTree report) => !report.IsEmpty && !report.GetKeys().Contains("attackers");

    private static string NameOf(string table, string id) =>
        Text(ConfigManager.GetConfig(table, id)?.GetString("name") ?? id);
}
