namespace Movra.Game;

// What the dialogs of stars and breaches, which stand in front of this screen, have it show.
public partial class UIHero
{
    private const float FlightSeconds = 1.5f;
    private const int CoveredDrop = 8;

    private static readonly Vector3 s_flightStart = new(0, 0.465f, 0);

    /// <summary>
    /// The two points that the flight of each star curves through, in the space of the widgets' camera.
    /// </summary>
    private static readonly (Vector3, Vector3)[] s_flightBends =
    [
        (new(-0.29f, 0.52f, 0), new(-0.32f, 0.65f, 0)), (new(-0.19f, 0.52f, 0), new(-0.22f, 0.68f, 0)),
        (new(-0.17f, 0.58f, 0), new(-0.13f, 0.68f, 0)), (new(0.19f, 0.52f, 0), new(0.22f, 0.68f, 0)),
        (new(0.29f, 0.52f, 0), new(0.32f, 0.65f, 0)),
    ];

    /// <param name="cb">Called after the last run.</param>
    private void ShowBreachAnim(int times, int framesPerSecond, object? cb)
    {
        var frames = xWidget<UISpriteAnimationEx>("anim_breach");
        frames.Object.SetActive(times > 0);
        if (times <= 0)
        {
            (cb as StdCallbackFunc)?.Invoke();
            return;
        }
        frames.FramesPerSecond = framesPerSecond;
        frames.endCb = () => ShowBreachAnim(times - 1, framesPerSecond, cb);
        frames.ResetSprite();
        frames.Play();
    }

    private void OnShowUpStarAnim(bool isShow)
    {
        var effects = xSubObject("EffectContainer");
        effects.SetActive(isShow);
        if (!isShow || Heroes.GetHeroByID(m_hero_id) is not { } risen)
            return;
        UpdateHeroStone(risen);
        foreach (var particles in effects.GetComponentsInChildren<ParticleSystem>())
            particles.Restart();
        ShowStarTweenAni(Math.Clamp(risen.GetInt("star"), 1, Stars));
    }

    private void ShowStarTweenAni(int star)
    {
        var (flyer, (first, second)) = (xSubObject("xingxing_piao"), s_flightBends[star - 1]);
        Tween.StopAll(flyer);
        flyer.SetActive(true);
        flyer.Transform.Position = s_flightStart;
        Tween.Path(flyer, [s_flightStart, first, second,
            xSubObject($"StarGroup/star/star{star}").GetPosition()], FlightSeconds).Then(() =>
            {
                flyer.SetActive(false);
                UIMgr.instance.OnEvent("HeroUI", nameof(UpdateUI));
            });
    }

    private void OnShowHeroPart(JsonTree ps)
    {
        if (ps.IsEmpty)
            return;
        // What covers the page may end in the middle of these buttons.
        SetActive("buttom_close_group", ps.GetBool("isShow"));
        if (!ps.GetBool("isShow"))
            xSubObject("np_btng").SetActive(false);
        SetTopPos(ps.GetInt("type"));
    }

    private void SetTopPos(int type)
    {
        xWidget<Widget>("Header").Top = type == 0 ? 0 : CoveredDrop;
        if (type != 0 || FindChild("xingxing_piao") is not { ActiveSelf: true } flyer)
            return;
        // The star that was on its way is there at once.
        Tween.StopAll(flyer);
        flyer.SetActive(false);
        NextFrame(_ => UpdateUI());
    }

    /// <summary>Ends what was going on when the screen was last closed.</summary>
    private void Uncover()
    {
        xSubObject("anim_breach").SetActive(false);
        xSubObject("EffectContainer").SetActive(false);
        SetTopPos(0);
    }
}
