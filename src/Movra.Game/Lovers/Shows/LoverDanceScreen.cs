namespace Movra.Game;

/// <summary>
/// Dances of the first companion. The player says whether he liked a dance, then swipes up to see the next one in
/// another dress.
/// </summary>
public abstract class LoverDanceScreen : LoverScreen
{
    private const float SwipePixels = 200;
    private const int FirstReplyNumber = 4;

    private static readonly string[] modelName = ["model_MM1", "model_MM1_1", "model_MM1_2"];

    private int index;
    private float moveY;

    private static int DanceTest => Math.Min(modelName.Length, Store.GetInt("a_b_m"));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        SetSwipeEnabled(false);
        StopVoice();
        if (!UIMgr.instance.IsUIActive("LoverUI"))
            PlayCityMusic();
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
        OnTap("goodBtn", () => ClickLikes(true));
        OnTap("noBtn", () => ClickLikes(false));
    }

    protected override void Draw()
    {
        index = 0;
        SetSwipeEnabled(false);
        foreach (var part in (string[])["answers", "flower", "talk"])
            SetActive(part, false);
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

    private void PlayThen(string clip, StdCallbackFunc then)
    {
        Figure.animFinishCb = then;
        Figure.PlayAnimation(clip);
    }

    private void DanceOver()
    {
        SetActive("answers", true);
        SetActive("flower", false);
        if (++index >= DanceTest)
            SetText("talkLab", Text("danceShow_tips1"));
    }

    private void ClickLikes(bool liked)
    {
        SetActive("answers", false);
        if (liked)
            Say($"sound_M1_{index + FirstReplyNumber}", $"sound_M1_{index + FirstReplyNumber}");
        PlayThen(liked ? "Happy" : "Sad", CheckLike);
    }

    private void CheckLike()
    {
        SetActive("talk", false);
        if (index < DanceTest)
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
        PlayHallSound("changecloth");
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
