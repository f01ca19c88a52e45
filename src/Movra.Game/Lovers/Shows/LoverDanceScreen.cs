namespace Movra.Game;

/// <summary>
/// Shows the dances of the first companion. After each dance, the player says whether he liked it. Swiping up then
/// starts the next dance, in another dress.
/// </summary>
public abstract class LoverDanceScreen : LoverScreen
{
    private const float SwipePixels = 200;
    private const int FirstPraiseNumber = 4;

    private static readonly string[] modelName = ["model_MM1", "model_MM1_1", "model_MM1_2"];

    private int index;
    private float moveY;

    private static int DanceCount => Math.Min(modelName.Length, Store.GetInt("a_b_m"));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        SetSwipeEnabled(false);
        StopVoice();
        if (!UIMgr.instance.IsUIActive("LoverUI"))
            UIMain.PlayMusic();
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        base.OnDestroyed();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("danceBtn", () =>
        {
            OnDance();
            SetActive("danceBtn", false);
            PlayThen("Dance", DanceOver);
        });
        OnTap("goodBtn", () => ReactToDance(true));
        OnTap("noBtn", () => ReactToDance(false));
    }

    protected override void Draw()
    {
        index = 0;
        SetSwipeEnabled(false);
        foreach (var objectName in (string[])["answers", "flower", "talk"])
            SetActive(objectName, false);
        SetActive("danceBtn", true);
        xWidget<XCurtain>("lianzi").Open();
        SetText("title", Text("girl_name_MM1"));
        SetText("talkLab", Text("danceShow_tips2"));
        Figure.animFinishCb = null;
        ShowModel(Figure, modelName[index]);
        if (UIGuideDlg.audioSource != null)
            UIGuideDlg.audioSource.Stop();
        PlayMusic(HallMusic);
    }

    /// <summary>Called when a dance is about to begin.</summary>
    protected abstract void OnDance();

    protected abstract void OnShowOver();

    private void PlayThen(string clip, StdCallbackFunc finished)
    {
        Figure.animFinishCb = finished;
        Figure.PlayAnimation(clip);
    }

    private void DanceOver()
    {
        SetActive("answers", true);
        SetActive("flower", false);
        if (++index >= DanceCount)
            SetText("talkLab", Text("danceShow_tips1"));
    }

    private void ReactToDance(bool liked)
    {
        SetActive("answers", false);
        if (liked)
            Say($"sound_M1_{index + FirstPraiseNumber}", $"sound_M1_{index + FirstPraiseNumber}");
        PlayThen(liked ? "Happy" : "Sad", CheckLike);
    }

    private void CheckLike()
    {
        SetActive("talk", false);
        if (index < DanceCount)
            SetSwipeEnabled(true);
        else
            OnShowOver();
    }

    private void SetSwipeEnabled(bool isEnabled)
    {
        SetActive("arrow", isEnabled);
        Unsubscribe();
        if (!isEnabled)
            return;
        PointerEvents.Current.Dragged += OnDrag;
        PointerEvents.Current.Pressed += onPress;
    }

    private void Unsubscribe()
    {
        if (GlobalManager.isQuitting)
            return;
        PointerEvents.Current.Dragged -= OnDrag;
        PointerEvents.Current.Pressed -= onPress;
    }

    private void OnDrag(SceneObject? _, Vector2 delta) => moveY += delta.Y;

    private void onPress(SceneObject? _, bool pressed)
    {
        if (!pressed && moveY >= SwipePixels)
            NextModel();
        moveY = 0;
    }

    private void NextModel()
    {
        SetSwipeEnabled(false);
        PlayAtVoiceVolume("changecloth");
        xWidget<XCurtain>("lianzi").Play(closesAtOnce: false, opensAt: 3);
        RunAfter(1.5f, () => SetActive("flower", true));
        RunAfter(2, () =>
        {
            ShowModel(Figure, modelName[index]);
            OnDance();
        });
        RunAfter(4, () => PlayThen("Dance", DanceOver));
    }
}
