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
    /// Replaces the object's click handler; null removes the handler. <see cref="Button.Handlers"/> isn't changed.
    /// While the handler runs, <see cref="Button.Current"/> is the clicked button. Does nothing if the object is null.
    /// </summary>
    /// <param name="sound">The name of a clip in "sound/"; empty for the usual click sound, "NULL" for silence.</param>
    public static void SetListener(this SceneObject? obj, Action? handler, string? sound = "")
    {
        if (obj == null)
            return;
        if (handler is null)
        {
            if (obj.GetComponent<EventListener>() is { } listener)
                listener.Click = null;
            return;
        }
        var clipPath = string.IsNullOrEmpty(sound) ? ClickSound
            : sound == NoSound || sound.StartsWith(SoundFolder, StringComparison.Ordinal) ? sound
            : SoundFolder + sound;
        EventListener.GetOrAdd(obj).Click = clicked => LogExceptions(() =>
        {
            var previous = Button.Current;
            Button.Current = clicked.GetComponent<Button>();
            try
            {
                if (clipPath != NoSound)
                    UIMgr.instance.PlaySound(clipPath, SoundChannel);
                handler();
            }
            finally
            {
                Button.Current = previous;
            }
        });
    }

    public static void SetHoverListener(this SceneObject? obj, Action<SceneObject, bool> handler)
    {
        if (obj != null)
            EventListener.GetOrAdd(obj).Hover = (hovered, over) => LogExceptions(() => handler(hovered, over));
    }

    /// <summary>Sets a handler that receives true on a press and false on the release. Both play a sound.</summary>
    public static void SetPressListener(this SceneObject? obj, Action<SceneObject, bool> handler)
    {
        if (obj == null)
            return;
        EventListener.GetOrAdd(obj).Press = (touched, pressed) => LogExceptions(() =>
        {
            UIMgr.instance.PlaySound(PressSound, SoundChannel);
            handler(touched, pressed);
        });
    }

    public static void SetDoubleClikListener(this SceneObject? obj, Action<SceneObject> handler)
    {
        if (obj != null)
            EventListener.GetOrAdd(obj).DoubleClick = clicked => LogExceptions(() => handler(clicked));
    }

    public static void ClearPressListener(this SceneObject? obj)
    {
        if (obj != null && obj.GetComponent<EventListener>() is { } listener)
            listener.Press = null;
    }

    /// <summary>
    /// Clears <see cref="Button.Handlers"/>, but keeps the click handler set with <see cref="SetListener(Button,
    /// Action, string)"/>.
    /// </summary>
    public static void ClearListener(this Button? button)
    {
        if (button != null)
            button.Handlers.Clear();
    }

    private static void LogExceptions(Action call)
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
