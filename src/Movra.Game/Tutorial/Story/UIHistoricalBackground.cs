/*
 * Plays the opening story as a chain of callbacks. OnShow hides the content and fades in the
 * shade, StartStory then starts the text and its sound, and the end of the text reveals the "Next"
 * button. OnStart connects the buttons and the text's callback.
 */
namespace Movra.Game;

/// <summary>Shows the opening story letter by letter, and a button that starts the first battle.</summary>
public class UIHistoricalBackground : XUI
{
    /// <summary>
    /// Set only while the typing sound is in use. StopSound resets it to null, so it can be called
    /// repeatedly.
    /// </summary>
    private AudioSource? m_audioSource;

    public UIHistoricalBackground() => modal = MODAL_TYPE.MODAL;

    private Typewriter StoryText => xWidget<Typewriter>("words");

    public static void Show() => UIMgr.instance.ShowUI("HistoricalBackgroundUI", new JsonTree());

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.SetActive("Next", false);
        Object.SetActive("words", false);
        xWidget<Widget>("Skip").Alpha = xWidget<Widget>("dark_shade").Alpha = 0;
        Tween.Alpha(xSubObject("dark_shade"), 1, 0.8f).Then(StartStory);
    }

    public override void OnClose(XEvent e)
    {
        StopSound();
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Only the exact value "noskip" hides the button.
        Object.SetActive("Skip", ResourceManager.serverConfig.GetString("newbie_battle_skip") != "noskip");
        topFrame.SetListener(StoryText.Finish, "NULL");
        xButton("Next").SetListener(() =>
        {
            CloseUI();
            NewbieBattleState.Begin();
        });
        xButton("Skip").SetListener(() =>
        {
            StopSound();
            GlobalManager.instance.guideMgr.AskSkipNewbieBattleGuide();
        });
        StoryText.Finished = () =>
        {
            StopSound();
            Object.SetActive("Next", true);
        };
    }

    private void StartStory()
    {
        // The screen may have been closed during the fade of 0.8 seconds. The looping sound would
        // then start after OnClose had already stopped it.
        if (!IsActive())
            return;
        xLabel("words").SetTextKey("s_historical_background");
        Object.SetActive("words", true);
        m_audioSource = UIMgr.instance.PlaySound("sound/ui_typewriter", "Voice_Building_Task2");
        // The text's length varies, so the sound repeats until StopSound ends it.
        m_audioSource?.Loop = true;
        Tween.Alpha(xSubObject("Skip"), 1, 1.5f);
    }

    private void StopSound()
    {
        if (m_audioSource == null)
            return;
        // Turns off looping, because the audio source is reused for other sounds.
        m_audioSource.Loop = false;
        m_audioSource.Stop();
        m_audioSource = null;
    }
}
