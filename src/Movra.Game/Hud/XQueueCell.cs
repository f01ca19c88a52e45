namespace Movra.Game;

/// <summary>A cell in the main screen's list of work in progress.</summary>
[RequiresChild(ActionButton, typeof(Button))]
public sealed class XQueueCell : XUIBehaviour
{
    public const string ActionButton = "Btn_Queue_Cell";

    // Sprites for the button, named after what it does.
    public const string ViewSprite = "btn_jishichakan";
    public const string SpeedUpSprite = "btn_lvdihuangjiantou";
    public const string AskHelpSprite = "btn_zidibangzhu";
    public const string CollectSprite = "btn_lvdiduihao";

    private const float IdleAlpha = 0.7f;
    private const int IdleHeight = 30;
    private const int IdleNameRight = 6;

    /// <summary>
    /// The layout from the template, which is used for work in progress. Stored when the cell is first shown, because
    /// an idle cell changes the layout.
    /// </summary>
    private (int Height, int? NameTop, int? NameRight)? m_runningLayout;

    /// <summary>The button's sprite for finishing work for free, in the player's language.</summary>
    public static string FreeSprite => WidgetEx.GetLangSpriteKey("btn_mianfei")!;

    public XCountdown time => xSubObject("time").Need<XCountdown>();

    public SceneObject button => xSubObject(ActionButton);

    private XProgressSlideBar Bar => xSubObject("progress").Need<XProgressSlideBar>();

    public void ShowIdle(string icon, string name) => Show(icon, name, isIdle: true);

    /// <summary>
    /// Shows work in progress with a bar that fills up. The caller must start the countdown <see cref="time"/> itself.
    /// </summary>
    /// <param name="total">How many seconds the whole work takes; 0 if unknown, which hides the bar.</param>
    public void ShowRunning(string icon, string name, int left, int total)
    {
        Show(icon, name, isIdle: false);
        Bar.Object.SetActive(total > 0);
        if (total > 0)
            Bar.StartProgress(left, total, false);
    }

    /// <summary>Shows finished work with a full bar.</summary>
    public void ShowFinished(string icon, string name, string timeText)
    {
        Show(icon, name, isIdle: false);
        xLabel("time").Text = timeText;
        Bar.Stop();
        Bar.SetSlideValue(1);
    }

    /// <summary>Sets the button's sprite and action. A click anywhere on the cell does the same.</summary>
    public void SetAction(string sprite, Action action)
    {
        button.GetComponent<Button>().SetButtonSpriteName(sprite);
        button.SetListener(action);
        Object.SetListener(action);
    }

    private void Show(string icon, string name, bool isIdle)
    {
        var sprite = xWidget<Sprite>("icon");
        var label = xLabel("name");
        sprite.SetSpriteName(icon);
        label.Text = name;
        sprite.Alpha = label.Alpha = isIdle ? IdleAlpha : 1;
        var cellWidget = Object.Need<Widget>();
        var runningLayout = m_runningLayout ??= (cellWidget.Height, label.Top, label.Right);
        (cellWidget.Height, label.Top, label.Right) = isIdle ? (IdleHeight, null, IdleNameRight) : runningLayout;
        label.Middle = isIdle ? 0 : null;
        foreach (var childName in (ReadOnlySpan<string>)["progress", "time", ActionButton])
            xSubObject(childName).SetActive(!isIdle);
    }
}
