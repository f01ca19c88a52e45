namespace Movra.Game;

/// <summary>
/// Shows an item in the middle, surrounded by the four items that it is made from. Animates combining and splitting.
/// </summary>
[RequiresChild("0", typeof(XZubViewBox))]
[RequiresChild("4", typeof(XZubViewBox))]
public class XSynthesisView : XUIBehaviour
{
    private const int OuterBoxes = 4;
    private const float FlightSeconds = 0.5f, CallbackDelay = 0.75f, GlowEndDelay = 1.5f;

    private int m_type_pos;

    /// <param name="type_pos">The spacing of the outer boxes: 0 for materials, any other value for gems, which are
    /// closer together.</param>
    public void SetViewBox(string center_id, string round_id, int round_count, int type_pos)
    {
        m_type_pos = type_pos;
        ResetPos();
        Fill(center_id, round_id, round_count);
    }

    /// <summary>Fills all boxes without moving them.</summary>
    public void ForceSetItemId(string center_id, string round_id) => Fill(center_id, round_id, OuterBoxes);

    public void FlyToCenter(UIEventCallback? cb)
    {
        ResetPos();
        for (var i = 1; i <= OuterBoxes; i++)
            Tween.LocalPosition(GetBox(i), Vector3.Zero, FlightSeconds);
        DelayCall(FlightSeconds, _ => ShowLightEffect(true));
        DelayCall(CallbackDelay, _ => cb?.Invoke(JsonTree.Empty));
        DelayCall(GlowEndDelay, _ =>
        {
            ShowLightEffect(false);
            ResetPos();
        });
    }

    public void FlyRoundFromCenter(UIEventCallback? cb)
    {
        SetPosToCenter();
        for (var i = 1; i <= OuterBoxes; i++)
            Tween.LocalPosition(GetBox(i), GetOuterPosition(i), FlightSeconds);
        ShowEffectBaoDian(true);
        DelayCall(CallbackDelay, _ =>
        {
            ShowEffectBaoDian(false);
            ResetPos();
            cb?.Invoke(JsonTree.Empty);
        });
    }

    public void ResetPos()
    {
        for (var i = 1; i <= OuterBoxes; i++)
            GetBox(i).Transform.LocalPosition = GetOuterPosition(i);
        ShowRoundAddSign(false);
    }

    public void SetPosToCenter()
    {
        for (var i = 1; i <= OuterBoxes; i++)
            GetBox(i).Transform.LocalPosition = Vector3.Zero;
        ShowRoundAddSign(true);
    }

    /// <summary>Shows or hides the glow in the middle.</summary>
    public void ShowLightEffect(bool isShow) => FindChild("effect")?.SetActive(isShow);

    /// <summary>Shows or hides the burst effect on each outer box.</summary>
    public void ShowEffectBaoDian(bool isShow)
    {
        for (var i = 1; i <= OuterBoxes; i++)
            GetBox(i).FindDeep("zhanbu01")?.SetActive(isShow);
    }

    public void ShowRoundAddSign(bool isShow) => FindChild("ContainerAdd")?.SetActive(isShow);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ResetPos();
        ShowLightEffect(false);
        ShowEffectBaoDian(false);
    }

    private SceneObject GetBox(int index) => xSubObject($"{index}");

    private Vector3 GetOuterPosition(int index) =>
        new((index % 2 == 1 ? -1 : 1) * (m_type_pos == 0 ? 156 : 144), index <= 2 ? 70 : -70, 0);

    private void Fill(string center, string round, int count)
    {
        GetBox(0).ShowItem(center);
        for (var i = 1; i <= OuterBoxes; i++)
        {
            if (i <= count)
                GetBox(i).ShowItem(round);
            else
                GetBox(i).ClearItem();
            GetBox(i).SetActive("Add", i > count);
        }
    }
}
