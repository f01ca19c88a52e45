namespace Movra.Game;

/// <summary>Lets the player write a mail to a lord, his alliance or the support team.</summary>
public class UIStrongestUnionWriteEmail : SocialScreen
{
    /// <param name="type">"private" for a lord, "public" for the alliance, or "6" for the support team.</param>
    /// <param name="title">The text key of the initial subject, or empty.</param>
    public static void Show(string type, string receiveName, string uidk, string title) =>
        Open("StrongestUnionWriteEmailUI", "type", type, "receiveName", receiveName, "uidk", uidk, "title", title);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("SendBtn", Send);
    }

    protected override void Draw()
    {
        var receiver = Args.GetString("type") == "public"
            ? Text("mail_all_members")
            : UnionTexts.Escaped(Args, "receiveName");
        SetText("receiver", Text("mail_to", receiver));
        xWidget<TextInput>("subject").Text = Args.GetString("title") is { Length: > 0 } key ? Text(key) : "";
        xWidget<TextInput>("words").Text = "";
        xWidget<TextInput>(xWidget<TextInput>("subject").Text.Length > 0 ? "words" : "subject").Focus();
    }

    private void Send()
    {
        var kind = Args.GetString("type") switch { "private" => "1", "public" => "3", var other => other };
        if (ChatText.Compose(xWidget<TextInput>("words").Text) is not { Length: > 0 } text)
            ShowMessage("mail_needs_text");
        else
            Union.SendMessageToAllUnionMember(xWidget<TextInput>("subject").Text, text, kind, Args.GetString("uidk"),
                _ =>
            {
                CloseUI();
                ShowMessage("mail_sent");
            });
    }
}
