namespace Movra.Game;

/// <summary>
/// The dark layer between a modal screen and everything behind it. Its template is a child of the UI root.
/// </summary>
public class XScreenModalShade : XUIBehaviour
{
    public const string screenModalShadeName = "ScreenModalShade";
    private const float LightAlpha = 0.1f;
    private const float HoleFadeRadius = 30;

    public float darkAlpha { get; set; } = 0.8f;

    /// <summary>The template from which all shades are copied.</summary>
    public static SceneObject? screenModalShadeSource => UIMgr.desktopRoot.FindSubObject(screenModalShadeName);

    /// <summary>
    /// Shows the shade of a screen. The first call creates it; later calls keep its brightness and click handler.
    /// </summary>
    public static void Show(SceneObject ui, bool isDark, StdCallbackFunc? cb)
    {
        if (ui.FindSubObject(screenModalShadeName) is { } existing)
        {
            existing.SetActive(true);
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

    /// <summary>Cuts a round hole around a point in the UI's world space, to highlight what is there.</summary>
    public void SetAreaHighlight(Vector3 center, float radius) =>
        Object.GetComponent<XTextureWithScreenMask>()?.SetMaskCenter(center.X, center.Y, radius, HoleFadeRadius);
}
