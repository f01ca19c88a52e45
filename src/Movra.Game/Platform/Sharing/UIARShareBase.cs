namespace Movra.Game;

/// <summary>
/// Lets the player share a photo or video of the city in augmented reality. A video is shown as a still picture.
/// </summary>
/// <param name="pathKey">The name of the screen argument that contains the path of the saved file.</param>
public abstract class UIARShareBase(string pathKey) : XUI
{
    private const int SideMargin = 50, ButtonMargin = 220;

    private string m_path = "";

    private Picture SharedPicture => xWidget<Picture>("Texture");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_path = e.ps.GetString(pathKey);
        if (e.ps.GetObject("texture") is Texture texture)
            NextFrame(_ => ShowFitted(texture));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        SharedPicture.Texture = null;
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("SystemShareBtn").SetListener(() => ShareBySystem(Localization.Get("mobile_share_1"), m_path));
        xButton("MessengerShareBtn").SetListener(() => ShareByMessenger(m_path));
        xButton("btn_tip")
            .SetListener(static () => UIRule.Show(default, Localization.Get("give_reward"), "word_ruleDescription"));
    }

    protected abstract void ShareBySystem(string title, string path);

    protected abstract void ShareByMessenger(string path);

    private void ShowFitted(Texture texture)
    {
        var area = SharedPicture.Object.Parent!.Need<Widget>();
        var scale = Math.Min(1, texture.Width > texture.Height
            ? (float)(area.Width - SideMargin) / texture.Width
            : (float)(area.Height - ButtonMargin) / texture.Height);
        SharedPicture.Texture = texture;
        (SharedPicture.Width, SharedPicture.Height) =
            ((int)MathF.Round(texture.Width * scale), (int)MathF.Round(texture.Height * scale));
    }
}
