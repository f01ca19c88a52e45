namespace Movra.Game;

/// <summary>One thing in the middle and the four that make it around it; they fly together or apart.</summary>
[RequiresChild("0", typeof(XZubViewBox))]
[RequiresChild("4", typeof(XZubViewBox))]
public class XSynthesisView : XUIBehaviour
{
    private const int Around = 4;
    private const float Flight = 0.5f, UntilDone = 0.75f, UntilDark = 1.5f;

    private int m_type_pos;

    /// <param name="type_pos">0 for materials; gems stand closer.</param>
    public void SetViewBox(string center_id, string round_id, int round_count, int type_pos)
    {
        m_type_pos = type_pos;
        ResetPos();
        Fill(center_id, round_id, round_count);
    }

    /// <summary>Fills all boxes and leaves them where they are.</summary>
    public void ForceSetItemId(string center_id, string round_id) => Fill(center_id, round_id, Around);

    public void FlyToCenter(UIEventCallback? cb)
    {
        ResetPos();
        for (var i = 1; i <= Around; i++)
            Tween.LocalPosition(Box(i), Vector3.Zero, Flight);
        DelayCall(Flight, _ => ShowLightEffect(true));
        DelayCall(UntilDone, _ => cb?.Invoke(JsonTree.Empty));
        DelayCall(UntilDark, _ =>
        {
            ShowLightEffect(false);
            ResetPos();
        });
    }

    public void FlyRoundFromCenter(UIEventCallback? cb)
    {
        SetPosToCenter();
        for (var i = 1; i <= Around; i++)
            Tween.LocalPosition(Box(i), PlaceOf(i), Flight);
        ShowEffectBaoDian(true);
        DelayCall(UntilDone, _ =>
        {
            ShowEffectBaoDian(false);
            ResetPos();
            cb?.Invoke(JsonTree.Empty);
        });
    }

    public void ResetPos()
    {
        for (var i = 1; i <= Around; i++)
            Box(i).Transform.LocalPosition = PlaceOf(i);
        ShowRoundAddSign(false);
    }

    public void SetPosToCenter()
    {
        for (var i = 1; i <= Around; i++)
            Box(i).Transform.LocalPosition = Vector3.Zero;
        ShowRoundAddSign(true);
    }

    /// <summary>The glow in the middle.</summary>
    public void ShowLightEffect(bool isShow) => FindChild("effect")?.SetActive(isShow);

    /// <summary>The burst on each outer box.</summary>
    public void ShowEffectBaoDian(bool isShow)
    {
        for (var i = 1; i <= Around; i++)
            Box(i).FindDeep("zhanbu01")?.SetActive(isShow);
    }

    public void ShowRoundAddSign(bool isShow) => FindChild("ContainerAdd")?.SetActive(isShow);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ResetPos();
        ShowLightEffect(false);
        ShowEffectBaoDian(false);
    }

    private SceneObject Box(int index) => xSubObject($"{index}");

    private Vector3 PlaceOf(int index) =>
        new((index % 2 == 1 ? -1 : 1) * (m_type_pos == 0 ? 156 : 144), index <= 2 ? 70 : -70, 0);

    private void Fill(string center, string round, int count)
    {
        Box(0).ShowItem(center);
        for (var i = 1; i <= Around; i++)
        {
            if (i <= count)
                Box(i).ShowItem(round);
            else
                Box(i).ShowNothing();
            Box(i).SetActive("Add", i > count);
        }
    }
}
