/*
 * Serves six kinds of text with one input field. OnShow turns the type into a NameSettings, which
 * holds the limit, the starting text, the check and the save request; Check and Save then work
 * from it with few special cases. Check runs on input and schedules the name check, while Save
 * strips markup, tests the minimum length and sends the request.
 */
namespace Movra.Game;

/// <summary>
/// Changes the name or tag of the alliance, the name, nickname or signature of the lord, or the name of a child.
/// </summary>
public class UIStrongestUnionChangeName : XUnionUI
{
    /// <summary>
    /// RenameUnion also passes these two values on, to tell ChangeUnionName which of the two
    /// changes.
    /// </summary>
    public const string UnionTag = "1", UnionName = "2";
    public const string LordName = "changeName", NickName = "changeNickName", ChildName = "ChildName",
        Signature = "autograph";

    private const int MaxNameLength = 12, MaxTagLength = 4, Boy = 1;
    private const string RenameCounter = "growth_stat.37";

    private string type = "";
    /// <summary>
    /// Set by OnShow before the input is filled; Check and Save depend on it.
    /// </summary>
    private NameSettings m_settings = null!;

    private TextInput Input => xWidget<TextInput>("InputeContentBg");

    /// <summary>
    /// Nicknames and signatures are exempt from the minimum length, in Check as well as in Save.
    /// </summary>
    private bool MayBeShort => type is NickName or Signature;

    /// <param name="itemId">The item that the change uses up, or the child's id.</param>
    /// <param name="param">Contains the current signature as "signature". Only needed to change the signature.</param>
    public static void Show(string type, string itemId, JsonTree? param = null) =>
        Open("StrongestUnionChangeNameUI", "type", type, "itemId", itemId, "param", param);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var itemId = e.ps.GetString("itemId");
        type = e.ps.GetString("type");
        var isBoy = type == ChildName && LoverController.Instance.Child(itemId).GetInt("Gender") == Boy;
        // LordName has no case of its own: it and any unknown type use the last one. The signature
        // passes null as its check, so it is never looked up.
        m_settings = type switch
        {
            UnionTag => new(MaxTagLength, "clan_function_85", Store.GetString("group.g_s_name"), Union.CheckShortName,
                RenameUnion),
            UnionName => new(MaxNameLength, "clan_function_81", Union.gname, Union.CheckName, RenameUnion),
            NickName => new(
                MaxNameLength, "lord_information_8", Store.GetString("lord.nickName"), City.CheckLordName,
                City.ChangeLordNickName),
            ChildName =>
                new(MaxNameLength, "guild_createGuildT", PickRandomName(isBoy ? "boy" : "girl"), City.CheckChildName,
                (name, cb) => Player.Need<LoverController>().RequestGiveChildName(itemId, name, cb)),
            Signature => new(Rules.GetInt("sign_max", 20), "lord_information_175",
                e.ps.GetString("param.signature"), null,
                World.SetPersonalSignature),
            _ => new(MaxNameLength, "lord_information_6", Store.GetString("lord.name"), City.CheckPlayerName,
                City.ChangeLordName),
        };
        xLabel("title").SetTextKey(type switch
        {
            ChildName => "child_12",
            Signature => "personal_signature",
            _ => ConfigManager.GetConfig("item", itemId)?.GetString("name"),
        });
        xLabel("TipsLabel").SetTextKey(type == ChildName ? isBoy ? "child_name_boy" : "child_name_girl"
            : type switch { Signature => "union_signature_ask", NickName => "nickname_ask", _ => "union_rename_ask" });
        xLabel("InputeLimit").SetTextKey(m_settings.Rule);
        (Input.Limit, Input.Text) = (m_settings.Limit, m_settings.Text);
        Input.Focus();
        Input.SelectAll();
        // Opening the screen for the lord's name is enough to report the growth task, even without
        // saving. The counter is set to 1 so that this happens once.
        if (type == LordName && Store.GetInt(RenameCounter) == 0)
        {
            Player.GetTaskController().SetGrowthTask(TASK_SUB_TYPE.Change_Name);
            Store.SetInt(RenameCounter, 1);
        }
        // Shows the remaining length and the right check result for the starting text before the
        // player types.
        Check(Input.Text);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("SaveBtn", Save);
        Input.Handlers.Add(Check);
        Input.Submitted = _ => Save();
    }

    /// <summary>
    /// Skips rows without a name for this gender and returns an empty string if none is left, since
    /// Next(0) would give an index into an empty list.
    /// </summary>
    private static string PickRandomName(string gender)
    {
        var names = (ConfigManager.GetConfig("round_player_name") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Select(row => row.GetString(gender)).Where(static name => name != "").ToList();
        return names.Count > 0 ? names[GlobalManager.random.Next(names.Count)] : "";
    }

    /// <summary>
    /// The combined delegate runs cb first, so this screen has closed before the alliance screen is
    /// reloaded.
    /// </summary>
    private void RenameUnion(string name, UIEventCallback cb) =>
        Union.ChangeUnionName(type, name, cb + (static _ => ReloadAllianceScreen()));

    /// <summary>
    /// With a limit of 12, a text of 5 characters shows 7 left.
    /// </summary>
    private void Check(string text)
    {
        var nameCheck = xWidget<XNameCheck>("checkLbl");
        SetText("InputeTip", UnionTexts.Format("lord_information_3", m_settings.Limit - text.Length));
        // No check is needed without a check function, for unchanged text or for empty text. A
        // child's starting text is only a random suggestion and must be checked even if unchanged;
        // an empty nickname is checked too.
        if (m_settings.Check is not { } check || text == m_settings.Text && type != ChildName || text == ""
            && type != NickName)
            nameCheck.ShowResult(XNameCheck.NoResult);
        else if (text.Length < XNameCheck.MinLength && !MayBeShort)
            nameCheck.ShowResult(XNameCheck.TooShortOrTaken);
        else
            nameCheck.ScheduleCheck(answer => check(text, answer));
    }

    private void Save()
    {
        // Strips the markup before measuring, so that tags do not count towards the minimum
        // length.
        var name = Markup.Strip(Input.Text);
        if (name.Length < XNameCheck.MinLength && !MayBeShort)
        {
            ShowMessage("RoleName_tips1");
            return;
        }
        m_settings.Save(name, _ =>
        {
            CloseUI();
            // A changed signature closes the screen without a message.
            if (type != Signature)
                ShowMessage("RoleName_tips6");
        });
    }

    /// <summary>
    /// What differs between the kinds of text. Rule is the text key shown as the input rule, and a
    /// null Check means that no name check is made.
    /// </summary>
    private sealed record NameSettings(
        int Limit, string Rule, string Text, Action<string, UIEventCallback>? Check,
        Action<string, UIEventCallback> Save);
}
