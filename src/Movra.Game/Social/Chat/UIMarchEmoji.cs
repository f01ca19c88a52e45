namespace Movra.Game;

/// <summary>Lets the player choose the emoticon that a march displays.</summary>
public class UIMarchEmoji : SocialScreen
{
    private string m_emoji = "";

    /// <param name="cb">Called with the chosen "emoji"; empty for none.</param>
    public static void Show(string emoji, UIEventCallback cb) => Open("MarchEmojiUI", "emoji", emoji, "cb", cb);

    protected override void OnStart()
    {
        base.OnStart();
        MarchEmoji.FillPicker(xWidget<XList>("emojis"), id => Choose(id == m_emoji ? "" : id));
        OnTap("OK", () =>
        {
            if (m_emoji != "" && m_emoji != Args.GetString("emoji"))
                ShowMessage("emoji_succes");
            Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("emoji", m_emoji));
            CloseUI();
        });
    }

    protected override void Draw() => Choose(Args.GetString("emoji"));

    private void Choose(string emoji) =>
        xWidget<Sprite>("chosen").SetSpriteName(MarchEmoji.SpriteOf(m_emoji = emoji) ?? "btn_lvjiahao");
}
