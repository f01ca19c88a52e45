namespace Movra.Game;

/// <summary>The look of a cell in the main screen's list of running work.</summary>
[RequiresChild(ActionButton, typeof(Button))]
public sealed class XQueueCell : XUIBehaviour
{
    public const string ActionButton = "Btn_Queue_Cell";

    // The looks of the button.
    public const string View = "btn_jishichakan";
    public const string SpeedUp = "btn_lvdihuangjiantou";
    public const string AskHelp = "btn_zidibangzhu";
    public const string Collect = "btn_lvdiduihao";

    private const float IdleAlpha = 0.7f;
    private const int IdleHeight = 30;
    private const int IdleRight = 6;

    /// <summary>The template's measures, which are those of running work.</summary>
    private (int Height, int? NameTop, int? NameRight)? m_running;

    /// <summary>The button that finishes work for nothing says so in the player's language.</summary>
    public static string Free => WidgetEx.GetLangSpriteKey("btn_mianfei")!;

    public XCountdown time => xSubObject("time").Need<XCountdown>();

    public SceneObject button => xSubObject(ActionButton);

    private XProgressSlideBar Bar => xSubObject("progress").Need<XProgressSlideBar>();

    public void ShowIdle(string icon, string name) => Show(icon, name, isIdle: true);

    /// <summary>Shows work whose bar fills as it goes on. The caller starts <see cref="time"/>.</summary>
    /// <param name="total">The seconds of all of it; 0 when they aren't known, which leaves the bar empty.</param>
    public void ShowRunning(string icon, string name, int left, int total)
    {
        Show(icon, name, isIdle: false);
        if (total > 0)
            Bar.StartProgress(left, total, false);
        else
            HoldBar(0);
    }

    /// <summary>Shows work whose time is over.</summary>
    public void ShowOver(string icon, string name, string timeText)
    {
        Show(icon, name, isIdle: false);
        xLabel("time").Text = timeText;
        HoldBar(1);
    }

    /// <summary>Says what the button does; the whole cell does the same.</summary>
    public void SetAction(string look, Action action)
    {
        button.GetComponent<Button>().SetButtonSpriteName(look);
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
        var card = Object.Need<Widget>();
        var running = m_running ??= (card.Height, label.Top, label.Right);
        (card.Height, label.Top, label.Right) = isIdle ? (IdleHeight, null, IdleRight) : running;
        label.Middle = isIdle ? 0 : null;
        foreach (var part in (ReadOnlySpan<string>)["progress", "time", ActionButton])
            xSubObject(part).SetActive(!isIdle);
    }

    private void HoldBar(float value)
    {
        Bar.Stop();
        Bar.SetSlideValue(value);
    }
}
