namespace Movra.Game;

// Plays the animations for new stars and qualities. The dialogs that request them cover only the lower part of this
// screen.
public partial class UIHero
{
    private const float FlightSeconds = 1.5f;
    private const int CoveredHeaderTop = 8;

    private static readonly Vector3 s_flightStart = new(0, 0.465f, 0);

    /// <summary>
    /// For each star, the two control points of the curve on which it flies to its position, in world coordinates.
    /// </summary>
    private static readonly (Vector3, Vector3)[] s_flightControlPoints =
    [
        (new(-0.29f, 0.52f, 0), new(-0.32f, 0.65f, 0)), (new(-0.19f, 0.52f, 0), new(-0.22f, 0.68f, 0)),
        (new(-0.17f, 0.58f, 0), new(-0.13f, 0.68f, 0)), (new(0.19f, 0.52f, 0), new(0.22f, 0.68f, 0)),
        (new(0.29f, 0.52f, 0), new(0.32f, 0.65f, 0)),
    ];

    /// <param name="cb">Called after the last repetition, or at once if there is none.</param>
    private void ShowBreachAnim(int times, int framesPerSecond, object? cb)
    {
        var animation = xWidget<UISpriteAnimationEx>("anim_breach");
        animation.Object.SetActive(times > 0);
        if (times <= 0)
        {
            (cb as StdCallbackFunc)?.Invoke();
            return;
        }
        animation.FramesPerSecond = framesPerSecond;
        animation.endCb = () => ShowBreachAnim(times - 1, framesPerSecond, cb);
        animation.ResetSprite();
        animation.Play();
    }

    private void OnShowUpStarAnim(bool isShow)
    {
        var effects = xSubObject("EffectContainer");
        effects.SetActive(isShow);
        if (!isShow || Heroes.GetHeroByID(m_hero_id) is not { } hero)
            return;
        UpdateHeroStone(hero);
        foreach (var particles in effects.GetComponentsInChildren<ParticleSystem>())
            particles.Restart();
        ShowStarTweenAni(Math.Clamp(hero.GetInt("star"), 1, MaxStars));
    }

    private void ShowStarTweenAni(int star)
    {
        var (flyingStar, (first, second)) = (xSubObject("xingxing_piao"), s_flightControlPoints[star - 1]);
        Tween.StopAll(flyingStar);
        flyingStar.SetActive(true);
        flyingStar.Transform.Position = s_flightStart;
        Tween.Path(flyingStar, [s_flightStart, first, second,
            xSubObject($"StarGroup/star/star{star}").GetPosition()], FlightSeconds).Then(() =>
            {
                flyingStar.SetActive(false);
                UIMgr.instance.OnEvent("HeroUI", nameof(UpdateUI));
            });
    }

    private void OnShowHeroPart(JsonTree arguments)
    {
        if (arguments.IsEmpty)
            return;
        // Hides the buttons while a dialog is open, because the dialog may cover only part of them.
        SetActive("buttom_close_group", arguments.GetBool("isShow"));
        if (!arguments.GetBool("isShow"))
            xSubObject("np_btng").SetActive(false);
        SetTopPos(arguments.GetInt("type"));
    }

    private void SetTopPos(int coverType)
    {
        xWidget<Widget>("Header").Top = coverType == 0 ? 0 : CoveredHeaderTop;
        if (coverType != 0 || FindChild("xingxing_piao") is not { ActiveSelf: true } flyingStar)
            return;
        // Ends a running star animation early, so that the new star is shown at once.
        Tween.StopAll(flyingStar);
        flyingStar.SetActive(false);
        NextFrame(_ => UpdateUI());
    }

    /// <summary>
    /// Stops animations that were running when the screen was last closed, and moves the header back to the top.
    /// </summary>
    private void ResetAnimations()
    {
        xSubObject("anim_breach").SetActive(false);
        xSubObject("EffectContainer").SetActive(false);
        SetTopPos(0);
    }
}
