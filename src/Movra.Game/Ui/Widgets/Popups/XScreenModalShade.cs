namespace Movra.Game;

/// <summary>The shade between a modal screen and what lies behind it. Its source is a child of the UI root.</summary>
public class XScreenModalShade : XUIBehaviour
{
    public const string screenModalShadeName = "ScreenModalShade";
    private const float LightAlpha = 0.1f;
    private const float HoleEdge = 30;

    public float darkAlpha { get; set; } = 0.8f;

    /// <summary>What all shades are copies of.</summary>
    public static SceneObject? screenModalShadeSource => UIMgr.desktopRoot.FindSubObject(screenModalShadeName);

    /// <summary>Shows the shade of a screen, made at the first call, whose look and click stay.</summary>
    public static void Show(SceneObject ui, bool isDark, StdCallbackFunc? cb)
    {
        if (ui.FindSubObject(screenModalShadeName) is { } known)
        {
            known.SetActive(true);
            return;
        }
        if (screenModalShadeSource is not { } source)
            return;
        var depth = UIMgr.GetMinDepth(ui) - 1;
        var shade = source.Clone(ui);
        shade.Name = screenModalShadeName;
        var widget = shade.Need<Widget>();
        widget.Depth = depth;
        widget.Alpha = isDark ? shade.Need<XScreenModalShade>().darkAlpha : LightAlpha;
        if (cb != null)
            shade.SetListener(cb.Invoke);
        shade.SetActive(true);
    }

    public static void Hide(SceneObject ui) => ui.FindSubObject(screenModalShadeName)?.SetActive(false);

    /// <summary>Cuts a round hole around a point of the UI world, in units, to show what the screen is about.</summary>
    public void SetAreaHighlight(Vector3 center, float radius) =>
        Object.GetComponent<XTextureWithScreenMask>()?.SetMaskCenter(center.X, center.Y, radius, HoleEdge);
}
