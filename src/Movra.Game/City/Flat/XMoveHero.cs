namespace Movra.Game;

/// <summary>
/// A figure on the city's flat map. It can walk back and forth, and can advertise an offer with a text.
/// </summary>
[RequiresChild("desc/DescLab", typeof(Label))]
public sealed class XMoveHero : XUIBehaviour
{
    private const float WalkSeconds = 5;

    /// <summary>
    /// For each figure: the prefix of its animation frames, the key of its text, and the store path of its offer's end
    /// time.
    /// </summary>
    private static readonly Dictionary<string, (string Frames, string? Text, string? End)> s_figures = new()
    {
        ["H3"] = ("H3", "Maincity_490", "payment_first.ice_last_time"),
        ["H7"] = ("H7", "Maincity_baring_slogan", "payment_first.h7_last_time"),
        ["GIFT"] = ("H13", "Maincity_491", "payment_first.quick_last_time"),
        ["GIRL"] = ("Girl", null, null),
    };

    private Vector2 StartPostion;
    private Vector2 EndPostion;
    private string ani_pre = "";
    private bool m_hasText;
    private bool isInit;
    private bool isWalkingToEnd;
    private int m_nextTextTime;

    public bool needMove { get; set; } = true;

    public SceneObject HeroModel => xSubObject("Hero");

    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>Sets up the figure and starts its animation. Has no effect if the figure is already set up.</summary>
    public void Init(string id, Vector2 startPosition, Vector2 endPosition)
    {
        if (isInit)
            return;
        var (framePrefix, textKey, endPath) = s_figures.GetValueOrDefault(id, ("", null, null));
        isInit = true;
        isWalkingToEnd = false;
        ani_pre = framePrefix;
        m_hasText = textKey != null;
        m_nextTextTime = Now + 20;
        (StartPostion, EndPostion, Transform.LocalPosition) =
            (startPosition, endPosition, new Vector3(startPosition, 0));
        xSubObject("desc").SetActive(false);
        xLabel("DescLab").SetTextKey(textKey);
        var countdown = xSubObject("time");
        var seconds = endPath is null ? 0 : GlobalManager.main_actor!.GetPropController().GetInt(endPath) - Now;
        countdown.SetActive(seconds >= 1);
        if (seconds >= 1)
            countdown.Need<XCountdown>().StartCountdown(seconds, () => countdown.SetActive(false));
        Wait();
    }

    protected override void OnStart() => StartSmartUpdate();

    protected override void SmartUpdate()
    {
        if (!isInit || !m_hasText || Now < m_nextTextTime)
            return;
        xSubObject("desc").SetActive(!xSubObject("desc").ActiveSelf);
        m_nextTextTime = Now + GlobalManager.random.Next(10, 20);
    }

    protected override void OnDisabled()
    {
        isInit = false;
        Tween.StopAll(Object);
        base.OnDisabled();
    }

    private void Wait()
    {
        isWalkingToEnd = !isWalkingToEnd;
        Play(m_hasText ? $"_stand_{(isWalkingToEnd ? 1 : 3)}_" : "_fun_1_");
        if (needMove)
            DelayCall(GlobalManager.xRandom.Range(2, 7), _ => StartMove(), "Error From XMoveHero.Wait, ");
    }

    private void StartMove()
    {
        Play($"_walk_{(isWalkingToEnd ? 1 : 3)}_");
        Tween.LocalPosition(Object, new Vector3(isWalkingToEnd ? EndPostion : StartPostion, 0), WalkSeconds)
            .Ease(Easing.Linear)
            .Then(Wait);
    }

    private void Play(string clip)
    {
        var animation = HeroModel.Need<SpriteAnimation>();
        HeroModel.GetComponent<Sprite>().SetSpriteName(ani_pre + clip + "1");
        animation.Prefix = ani_pre + clip;
        animation.Play();
    }
}
