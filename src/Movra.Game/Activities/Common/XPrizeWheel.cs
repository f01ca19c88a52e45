namespace Movra.Game;

/// <summary>A prize wheel with twelve slots. It stops at the slot that the server has drawn.</summary>
public sealed class XPrizeWheel : Component
{
    private const int Slots = 12;
    private const float SlotAngle = 360f / Slots, Radius = 176, EffectSeconds = 0.5f;

    private readonly List<SceneObject> _slots = [];
    private float _angle;

    /// <summary>The minimum number of full turns in a spin.</summary>
    public int m_turnNum { get; set; } = 2;

    public float m_turnTime { get; set; } = 2.5f;

    /// <summary>Fills the slots, and turns the wheel so that the pointer is at the first slot.</summary>
    public void Show(IEnumerable<ID_Count> prizes)
    {
        var rewards = Object.Need("Rewards");
        Tween.StopAll(Object);
        rewards.DestroyAllChildren();
        _slots.Clear();
        foreach (var (i, prize) in prizes.Take(Slots).Index())
        {
            var slot = Object.Need("slot").Clone(rewards);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(i * SlotAngle));
            slot.SetActive(true);
            slot.Transform.LocalPosition = new Vector3(sin, cos, 0) * Radius;
            slot.Transform.LocalEulerAngles = new Vector3(0, 0, -i * SlotAngle);
            slot.ShowItem(prize);
            _slots.Add(slot);
        }
        TurnTo(0);
    }

    /// <summary>Spins the wheel clockwise until the pointer is at the given slot, counted from 0.</summary>
    public Tween Spin(int slot)
    {
        UIMgr.instance.PlaySound("sound/sound_turn_turnplate", OtherManager.Voice_Sound);
        var remaining = ((_angle - slot * SlotAngle) % 360 + 360) % 360;
        return Tween.Value(_angle, _angle - remaining - 360 * m_turnNum, m_turnTime, TurnTo, Object)
            .Ease(Easing.InOutCubic);
    }

    /// <param name="count">How often the slot has been drawn; 0 shows no number.</param>
    public void ShowGetItemFx(int index, int count = 0)
    {
        if (_slots.ElementAtOrDefault(index) is not { } slot)
            return;
        UIMgr.instance.PlayFX(slot.Need<Widget>(), "ui/zhuanpan_bom", EffectSeconds);
        slot.SetActive("GetCountBg", count > 0);
        slot.SetText("GetCountBg/Label", count);
    }

    public void HideDrawCounts() => _slots.ForEach(static slot => slot.SetActive("GetCountBg", false));

    private void TurnTo(float angle) =>
        Object.Need("Turnplate").Transform.LocalEulerAngles = new Vector3(0, 0, _angle = angle);
}
