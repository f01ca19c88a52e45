namespace Movra.Game;

/// <summary>Edits the alliance's notice for members or its public notice.</summary>
public class UIStrongestUnionEditorNotice : XUnionUI
{
    private const int MaxLines = 15, MaxLength = 599;

    private string type = "";

    protected override bool IsForMembers => true;

    private TextInput Input => xWidget<TextInput>("InputeContentBg");

    /// <param name="message">"inner" for the notice for members, "outer" for the public one.</param>
    public static void Show(string message) => Open("StrongestUnionEditorNoticeUI", "message", message);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        type = e.ps.GetString("message") == "outer" ? "outer" : "inner";
        xLabel("title").SetTextKey(type == "outer" ? "clan_function_94" : "clan_function_93");
        Input.Text = Union.group.GetString(type + "_message");
        Input.Focus();
        ReloadText();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("SaveBtn", Save);
        ReloadOnMemberChange(ReloadText);
    }

    private void ReloadText() => Union.GetMyUnionInfo(WhileOpen(reply =>
    {
        // Keeps text that the player has edited. Unchanged text isn't set again, so that the cursor stays where it is.
        if (!Input.IsEdited && reply.GetString($"group.{type}_message") is var text && text != Input.Text)
            Input.Text = text;
    }));

    private void Save()
    {
        if (Input.Text.AsSpan().Count('\n') >= MaxLines)
            ShowMessage("Maincity_1_94");
        else if (Input.Text.Length > MaxLength)
            ShowMessage("ask_41");
        else
            Union.SetMessage(Input.Text, type, _ =>
            {
                ShowMessage("Maincity_1_33");
                UIMgr.instance.OnEvent(UIOthersStrongestUnion.Screen, "UpdataUnionInfo");
                ReloadAllianceScreen();
                CloseUI();
            });
    }
}
