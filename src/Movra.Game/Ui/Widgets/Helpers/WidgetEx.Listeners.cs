namespace Movra.Game;

public static partial class WidgetEx
{
    private const string SoundFolder = "sound/";
    private const string ClickSound = "sound/click_button_public";
    private const string PressSound = "sound/ui_button_04";
    private const string NoSound = "NULL";
    private const string SoundChannel = "Voice_Sound2";

    public static void SetListener(this Button? button, Action? handler, string? sound = "")
    {
        if (button != null)
            button.Object.SetListener(handler, sound);
    }

    /// <summary>
    /// Makes this the object's one click handler; null takes it away. The handlers of a button's own list stay. During
    /// the call <see cref="Button.Current"/> is the clicked button. A missing object is skipped, as everywhere here.
    /// </summary>
    /// <param name="sound">A clip in "sound/"; empty for the usual click, "NULL" for silence.</param>
    public static void SetListener(this SceneObject? go, Action? handler, string? sound = "")
    {
        if (go == null)
            return;
        if (handler is null)
        {
            if (go.GetComponent<EventListener>() is { } listener)
                listener.Click = null;
            return;
        }
        var clip = string.IsNullOrEmpty(sound) ? ClickSound
            : sound == NoSound || sound.StartsWith(SoundFolder, StringComparison.Ordinal) ? sound
            : SoundFolder + sound;
        EventListener.Of(go).Click = clicked => Guard(() =>
        {
            var former = Button.Current;
            Button.Current = clicked.GetComponent<Button>();
            try
            {
                if (clip != NoSound)
                    UIMgr.instance.PlaySound(clip, SoundChannel);
                handler();
            }
            finally
            {
                Button.Current = former;
            }
        });
    }

    public static void SetHoverListener(this SceneObject? go, Action<SceneObject, bool> handler)
    {
        if (go != null)
            EventListener.Of(go).Hover = (hovered, over) => Guard(() => handler(hovered, over));
    }

    /// <summary>Hears true on the press and false on the release, each with a sound.</summary>
    public static void SetPressListener(this SceneObject? go, Action<SceneObject, bool> handler)
    {
        if (go == null)
            return;
        EventListener.Of(go).Press = (touched, pressed) => Guard(() =>
        {
            UIMgr.instance.PlaySound(PressSound, SoundChannel);
            handler(touched, pressed);
        });
    }

    public static void SetDoubleClikListener(this SceneObject? go, Action<SceneObject> handler)
    {
        if (go != null)
            EventListener.Of(go).DoubleClick = clicked => Guard(() => handler(clicked));
    }

    public static void ClearPressListener(this SceneObject? go)
    {
        if (go != null && go.GetComponent<EventListener>() is { } listener)
            listener.Press = null;
    }

    /// <summary>
    /// Empties the button's own list of handlers; that of <see cref="SetListener(Button, Action, string)"/> stays.
    /// </summary>
    public static void ClearListener(this Button? button)
    {
        if (button != null)
            button.Handlers.Clear();
    }

    private static void Guard(Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }
}
