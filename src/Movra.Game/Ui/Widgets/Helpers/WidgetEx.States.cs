namespace Movra.Game;

public static partial class WidgetEx
{
    private const string BadgeName = "point";

    public static void SetGuidePoint(this Button? button, bool shown) => GetObject(button).SetGuidePoint(shown);

    /// <summary>Shows or hides an object's badge, its child "point".</summary>
    public static void SetGuidePoint(this SceneObject? obj, bool shown)
    {
        if (obj != null)
            obj.FindSubObject(BadgeName)?.SetActive(shown);
    }

    public static void SetGuideCount(this Button? button, int count) => GetObject(button).SetGuideCount(count);

    /// <summary>Shows a number in an object's badge, or hides the badge if the number is below 1.</summary>
    public static void SetGuideCount(this SceneObject? obj, int count)
    {
        if (obj == null || obj.FindSubObject(BadgeName) is not { } point)
            return;
        point.SetActive(count >= 1);
        if (count >= 1)
            point.GetComponentInChildren<Label>().SetInt(count);
    }

    /// <summary>Turns a widget and all its descendants grey, or restores their colours.</summary>
    public static void SetGrey(this Widget? widget, bool grey)
    {
        if (widget != null)
            WidgetTree.SetGrey(widget.Object, grey);
    }

    /// <summary>
    /// Turns a widget and the named widgets below it grey, or restores their colours. A name can be an "a/b" path.
    /// </summary>
    public static void SetGrey(this Widget? widget, bool grey, IEnumerable<string>? childNames)
    {
        if (widget == null)
            return;
        widget.Grey = grey;
        foreach (var name in childNames ?? [])
            if (widget.FindWidget<Widget>(name) is { } child)
                child.Grey = grey;
    }

    /// <summary>
    /// Enables or disables a button, and shows or hides its background. Can also change the text and colour of its
    /// label. Without a background, a disabled button looks like plain text, such as "Taken".
    /// </summary>
    public static void SetTakeState(this Button button, bool enabled, string? text) =>
        SetTakeState(button, enabled, text, null);

    public static void SetTakeState(this Button button, bool enabled, string? text, Color color) =>
        SetTakeState(button, enabled, text, (Color?)color);

    /// <inheritdoc cref="UIMgr.MutualActivate"/>
    public static SceneObject? MutualActivate(this SceneObject parent, string childName) =>
        UIMgr.MutualActivate(parent, childName);

    /// <summary>Counts the components of an object and of its active descendants.</summary>
    public static int GetAllComponentCount(this SceneObject obj) =>
        obj.Components.Count + obj.GetSubObjects().Where(static child => child.ActiveSelf).Sum(GetAllComponentCount);

    private static void SetTakeState(Button button, bool enabled, string? text, Color? color)
    {
        if (button.Object.GetComponent<Sprite>() is not { } sprite)
        {
            Log.Error("The btn sprite not found");
            return;
        }
        sprite.Enabled = button.Enabled = enabled;
        if (text is null && color is null)
            return;
        if (FindLabel(button) is not { } label)
        {
            Log.Error($"{button.Object.Path}: the btn label not found");
            return;
        }
        label.Text = text ?? label.Text;
        label.Color = color ?? label.Color;
    }

    private static SceneObject? GetObject(Component? component) => component != null ? component.Object : null;
}
