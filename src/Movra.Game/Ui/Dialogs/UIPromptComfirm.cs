namespace Movra.Game;

/// <summary>
/// Asks a question with a checkbox. The callback receives the name of the pressed button and the state of the checkbox.
/// </summary>
[RequiresChild(btnNameOK, typeof(Button))]
[RequiresChild(btnNameCancle, typeof(Button))]
public class UIPromptComfirm : XUI
{
    public const string btnNameOK = "btnOK";
    public const string btnNameCancle = "btnCancle";

    public UIPromptComfirm() => modal = MODAL_TYPE.MODAL;

    /// <param name="show_check_box">Has no effect: the checkbox is always shown.</param>
    public static void Show(string message, string des_checkBox, string title, XUIEventCallback? cb,
        bool show_check_box = false) =>
            UIMgr.instance.ShowUI("PromptComfirm", JsonTree.Create(
                "des_checkBox", des_checkBox, "message", message, "title", title, "cb", cb,
                "show_check_box", show_check_box));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xLabel("titleBG").Text = Localization.Get(e.ps.GetString("title"));
        xLabel("Message").Text = Localization.Get(e.ps.GetString("message"));
        xLabel("desc").Text = Localization.Get(e.ps.GetString("des_checkBox"));
        var toggle = xWidget<Toggle>("checkbox_bg");
        toggle.Value = false;
        var callback = e.ps.GetObject("cb") as XUIEventCallback;
        foreach (var name in new[] { btnNameOK, btnNameCancle })
            xButton(name).SetListener(() =>
            {
                CloseUI();
                callback?.Callback(JsonTree.Create("btnName", name, "checkbox_value", toggle.Value));
            });
    }
}
