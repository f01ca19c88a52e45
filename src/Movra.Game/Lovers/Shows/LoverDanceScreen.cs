namespace Movra.Game;

/// <summary>
/// The first companion's dance. The player answers each one, and a swipe upwards brings her back in her next dress.
/// </summary>
public abstract class LoverDanceScreen : LoverScreen
{
    private const float SwipePixels = 200;
    private const int FirstLine = 4;

    private static readonly string[] modelName = ["model_MM1", "model_MM1_1", "model_MM1_2"];

    private int index;
    private float moveY;

    private static int DanceTest => Math.Min(modelName.Length, Store.GetInt("a_b_m"));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        AwaitSwipe(false);
        Hush();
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
            Perform("Dance", DanceOver);
        });
        OnTap("goodBtn", () => ClickLikes(true));
        OnTap("noBtn", () => ClickLikes(false));
    }

    protected override void Draw()
    {
        index = 0;
        AwaitSwipe(false);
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

    /// <summary>A dance is about to begin.</summary>
    protected abstract void OnDance();

    protected abstract void OnShowOver();

    private void Perform(string clip, StdCallbackFunc then)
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
            Say($"sound_M1_{index + FirstLine}", $"sound_M1_{index + FirstLine}");
        Perform(liked ? "Happy" : "Sad", CheckLike);
    }

    private void CheckLike()
    {
        SetActive("talk", false);
        if (index < DanceTest)
            AwaitSwipe(true);
        else
            OnShowOver();
    }

    private void AwaitSwipe(bool awaits)
    {
        SetActive("arrow", awaits);
        Unsubscribe();
        if (!awaits)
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
        AwaitSwipe(false);
        PlayInHall("changecloth");
        xWidget<XCurtain>("lianzi").Play(closesAtOnce: false, opensAt: 3);
        After(1.5f, () => SetActive("flower", true));
        After(2, () =>
        {
            ShowModel(Figure, modelName[index]);
            OnDance();
        });
        After(4, () => Perform("Dance", DanceOver));
    }
}
