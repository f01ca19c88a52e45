namespace Movra.Game;

/// <summary>Base of the screens of alliances: the controllers that they work with, and what they all draw.</summary>
public abstract class XUnionUI : ActorScreen
{
    protected static ZubUnionController Union => Player.GetUnionController();

    protected static MainActorController Lord => Player.GetMainActorController();

    protected static WorldController World => Player.GetWorldController();

    protected static ZubEmailController Mail => Player.GetComponent<ZubEmailController>()!;

    protected static JsonTree Rules => ConfigManager.GetConfig("kelda_rule") ?? JsonTree.Empty;

    /// <summary>In the ancient realm or the war of kingdoms nobody founds or leaves an alliance.</summary>
    protected static bool IsAbroad => World.GetCurAncientActivityState() > 0 || Player.GetCrossWarController().IsJoinCrossWar(false);

    /// <summary>Such a screen closes when the player's membership ends.</summary>
    protected virtual bool IsForMembers => false;

    /// <summary>A button that can't be used is grey.</summary>
    internal static void SetUsable(Button button, bool isUsable)
    {
        button.Enabled = isUsable;
        button.Object.GetComponent<Widget>().SetGrey(!isUsable);
    }

    protected static void Open(string screen, params ReadOnlySpan<object?> arguments) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));

    protected static void Close(params ReadOnlySpan<string> screens)
    {
        foreach (var screen in screens)
            UIMgr.instance.CloseUI(screen);
    }

    protected static void Tell(string key, bool withIcon = false) => UIMgr.instance.ShowMessage(key, withIcon);

    protected static void Confirm(string question, StdCallbackFunc ok) => UIMgr.instance.ShowOKCancelCloseMessageBox(question, ok, null);

    protected static void ShowRules(string key) => UIRule.Show(RULE_TYPE.COMMON, Localization.Get(key), "word_ruleDescription");

    protected static void ReloadHome() => UIMgr.instance.OnEvent(UIStrongestUnion.Screen, "UpdataMessageInfo", new JsonTree());

    protected static void ShowLord(string uidk)
    {
        if (uidk == Lord.uidk)
            UIFunctionButton.OpenWindow("LORD", null);
        else
            UIViewLordInfo.Show(uidk);
    }

    protected static void WriteTo(string name, string uidk) => UIStrongestUnionWriteEmail.Show("private", name, uidk, "");

    protected static void WriteToAll() => UIStrongestUnionWriteEmail.Show("public", "", "", "mail_function_171");

    /// <summary>Redraws the open screen after something has happened to the alliance's buildings, however much at once.</summary>
    protected void OnBuildingNews(Action redraw) => Player.GetComponent<ZubMsgDispatch>()!.RegisterHandler(
        ZubMsgNo.ACK_GROUP_BUILD_VIEW, this, _ => NextFrameOnce(nameof(OnBuildingNews), _ => redraw()));

    protected static T Part<T>(SceneObject parent, string name) where T : class => parent.FindDeep(name)!.GetComponentInChildren<T>()!;

    protected static void SetText(SceneObject parent, string name, string text) => Part<Label>(parent, name).Text = text;

    protected static void SetShown(SceneObject parent, string name, bool isShown) => parent.FindDeep(name)!.SetActive(isShown);

    protected static void OnClick(SceneObject parent, string name, Action handler) => parent.FindDeep(name).SetListener(handler);

    protected static void Fill<T>(XList list, IReadOnlyList<T> items, Action<SceneObject, T> draw)
    {
        list.Resize(items.Count);
        for (var i = 0; i < items.Count; i++)
            draw(list[i].Object, items[i]);
    }

    protected static void SetBar(SceneObject parent, string name, long done, long most)
    {
        Part<ProgressBar>(parent, name).Value = (float)done / Math.Max(1, most);
        SetText(parent, name, string.Create(CultureInfo.InvariantCulture, $"{done:N0}/{most:N0}"));
    }

    /// <summary>Draws into a kit part "unionplace": a medal for the first three, else the number.</summary>
    protected static void SetPlace(SceneObject line, int rank)
    {
        Part<Sprite>(line, "RankNoIcon").SetSpriteName(rank switch { 1 => "1st", 2 => "2nd", 3 => "3rd", _ => "null" });
        SetText(line, "RankNoLabel", rank > 3 ? $"{rank}" : "");
    }

    /// <summary>Hidden for an empty code.</summary>
    protected static void SetFlag(SceneObject parent, string name, string code)
    {
        SetShown(parent, name, code != "");
        if (code != "")
            Part<Sprite>(parent, name).SetSpriteName("flag_" + code);
    }

    protected static void SetJoinLook(SceneObject parent, bool needsApproval, bool hasApplied = false)
    {
        var button = Part<Button>(parent, "JoinBtn");
        button.SetButtonSpriteName(needsApproval ? "btn_chengse" : "btn_lvse");
        button.SetTextKey(!needsApproval ? "word_join" : hasApplied ? "word_withdraw" : "word_apply");
    }

    /// <summary>Switches a label between what somebody wrote and its translation.</summary>
    protected static void ToggleTranslation(Label label, string text)
    {
        if (label.Text != Markup.Escape(text))
            label.Text = Markup.Escape(text);
        else if (text != "")
            ZubUnionController.Translate(text, reply => label.Text = UnionTexts.Typed(reply, "content"));
    }

    protected void SetText(string name, string text) => SetText(Object, name, text);

    protected void SetShown(string name, bool isShown) => SetShown(Object, name, isShown);

    protected void OnClick(string name, Action handler) => OnClick(Object, name, handler);

    protected void On(string eventName, Action handler) => Player.GetEventController().SetEventListener(eventName, this, _ => handler());

    protected void OnProperty(string path, Action handler) => Store.SetPropertyChangeEventListener(path, this, _ => handler());

    /// <summary>Draws into a kit part "lordface".</summary>
    /// <param name="uploadedBy">The lord whose own picture is shown in place of the head.</param>
    protected void SetHead(SceneObject parent, string name, string head, string? uploadedBy = null)
    {
        var picture = Part<Picture>(parent, name);
        picture.Image = Lord.GetHeadSpriteName(head);
        if (uploadedBy is not null)
            StartRoutine(Player.GetZubPropController().GetPlayerHead(uploadedBy, picture));
    }

    /// <summary>Draws a record into the kit part "unionhead".</summary>
    /// <param name="sign">Stands before the number of a foreign kingdom.</param>
    protected void SetHeader(JsonTree union, string sign = "#")
    {
        var (head, mark) = (xSubObject("UpInfo")!, UnionTexts.KingdomMark(union, sign));
        Part<Sprite>(head, "UnionIcon").SetSpriteName(union.GetString("g_img", "null"));
        SetText(head, "UnionName", union.IsEmpty ? "" : mark + UnionTexts.Tagged(union));
        SetText(head, "LeaderName", union.IsEmpty ? "" : UnionTexts.Format("clan_function_2", mark + UnionTexts.Typed(union, "cu_name")));
        SetText(head, "Power", UnionTexts.Amount(union, "g_sword"));
        SetText(head, "MemberNum", UnionTexts.Seats(union));
        SetText(head, "langLbl", UnionTexts.Language(union.GetString("lang")));
        SetFlag(head, "flag", union.GetString("country_code"));
        OnClick(head, "flag", () => UITip.ShowTextTip(Localization.Get("flag_" + union.GetString("country_code"))));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (IsForMembers)
            On("OnRemoveGroup", CloseUI);
    }
}
