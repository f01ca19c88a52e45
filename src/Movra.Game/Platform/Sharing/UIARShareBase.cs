namespace Movra.Game;

/// <summary>Shows what was captured of the city over the camera's picture, and offers to share it.</summary>
/// <param name="pathKey">The argument that tells where it is saved.</param>
public abstract class UIARShareBase(string pathKey) : XUI
{
    private const int SideRoom = 50, ButtonRoom = 220;

    private string m_path = "";

    private Picture Shot => xWidget<Picture>("Texture");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_path = e.ps.GetString(pathKey);
        if (e.ps.GetObject("texture") is Texture texture)
            NextFrame(_ => Fit(texture));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Shot.Texture = null;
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

    private void Fit(Texture texture)
    {
        var room = Shot.Object.Parent!.Need<Widget>();
        var scale = Math.Min(1, texture.Width > texture.Height
            ? (float)(room.Width - SideRoom) / texture.Width
            : (float)(room.Height - ButtonRoom) / texture.Height);
        Shot.Texture = texture;
        (Shot.Width, Shot.Height) = ((int)MathF.Round(texture.Width * scale), (int)MathF.Round(texture.Height * scale));
    }
}
