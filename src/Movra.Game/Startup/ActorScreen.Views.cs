namespace Movra.Game;

// Helpers that change a screen's children and show messages to the player.
public abstract partial class ActorScreen
{
    /// <summary>Returns the translated text of a key, with the values filled in.</summary>
    protected static string Text(string key, params object?[] values) =>
        values.Length == 0 ? Localization.Get(key) : Localization.Format(key, values);

    /// <summary>Returns "Name: value", where the name is the text of a key.</summary>
    protected static string NameValue(string key, object value) => Localization.NameValue(Text(key), value);

    /// <summary>Returns a name for a label, preceded by the alliance's tag if there is one.</summary>
    protected static string WithAllianceTag(string tag, string name) =>
        Markup.Escape(tag == "" ? name : $"[{tag}]{name}");

    /// <summary>Shows a message that disappears by itself.</summary>
    /// <param name="message">A text or its key.</param>
    protected static void ShowMessage(string message, bool withIcon = false) =>
        UIMgr.instance.ShowMessage(message, withIcon);

    /// <param name="question">A text or its key.</param>
    protected static void ShowConfirm(string question, StdCallbackFunc onConfirmed) =>
        UIMgr.instance.ShowOKCancelMessageBox(question, onConfirmed, null);

    protected static void ShowRules(string key) => UIRule.Show(RULE_TYPE.COMMON, Text(key), "word_ruleDescription");

    /// <summary>Opens a screen. The arguments are pairs of key and value.</summary>
    protected static void Open(string screen, params ReadOnlySpan<object?> arguments) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));

    protected static void PlaySound(string name) => UIMgr.instance.PlaySound("sound/" + name, "Voice_Sound2");

    protected static void TriggerGuide(string eventName, string parameter) =>
        GlobalManager.instance.guideMgr?.TriggerGuide(eventName, parameter);

    protected XList List(string name) => xWidget<XList>(name);

    /// <summary>Shows a text or a number in a label.</summary>
    protected void SetText(string label, object text) => xWidget<Label>(label).Text = NumberFormat.Format(text);

    protected void SetSprite(string sprite, string? image) => xWidget<Sprite>(sprite).SetSpriteName(image);

    /// <summary>Shows a lord's portrait in the picture with the given name.</summary>
    /// <param name="uploadedBy">The id of the lord whose uploaded picture replaces the portrait; null for none.</param>
    protected static void DrawPortrait(SceneObject parent, string name, string portrait, string? uploadedBy = null) =>
        PlayerInfo.ShowPortrait(parent.GetWidget<Picture>(name), MainActorController.GetHeadSpriteName2(portrait),
            uploadedBy);

    protected static void DrawPortrait(SceneObject parent, JsonTree lord, string name = "face") => DrawPortrait(
        parent, name, lord.GetString("head"),
        lord.GetInt("p_head") == 1 || lord.GetInt("pHead") == 1 ? lord.GetString("uidk", lord.GetString("uid")) : null);

    /// <summary>Shows or hides a child.</summary>
    protected void SetActive(string name, bool isShown) => Object.SetActive(name, isShown);

    protected void OnTap(string name, Action? handler) => Object.OnTap(name, handler);

    /// <summary>Makes a button close the screen, then call a handler.</summary>
    protected void CloseOnTap(string button, Action handler) => OnTap(button, () =>
    {
        CloseUI();
        handler();
    });

    /// <summary>
    /// Redraws a list of messages. Then scrolls to the end if the player was near the end, or if he has written one of
    /// the new messages.
    /// </summary>
    protected void RedrawMessages(Action draw, bool hasOwnMessage)
    {
        var view = xWidget<ScrollView>("scroll");
        var scrollsToEnd = hasOwnMessage || view.HiddenBelow < view.Panel.ViewSize.Y / 4;
        draw();
        if (scrollsToEnd)
            ScrollToEnd();
    }

    protected void ScrollToEnd() => NextFrame(_ => xWidget<ScrollView>("scroll").ScrollTo(0, 1));
}
