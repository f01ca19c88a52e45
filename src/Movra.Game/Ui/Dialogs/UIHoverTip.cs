namespace Movra.Game;

/// <summary>Shows a line of text at a position on the screen until <see cref="Close"/> is called.</summary>
public class UIHoverTip : XUI
{
    public UIHoverTip() => m_clickThrough = true;

    public static void Show(Vector2 pos, string desc) =>
        UIMgr.instance.ShowUI("HoverTipUI", JsonTree.Create("pos", pos, "desc", desc));

    public static void Close() => UIMgr.instance.CloseUI("HoverTipUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (e.ps.GetObject("pos") is Vector2 pos)
            MoveTo(new Vector3(pos, 0));
        xLabel("desc").SetTextKey(e.ps.GetString("desc"));
        UIMgr.EnsureUIInDesktop(topFrame!);
    }
}
