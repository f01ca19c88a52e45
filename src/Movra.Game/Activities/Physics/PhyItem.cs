namespace Movra.Game;

/// <summary>
/// A drop of lava or water, a stone, or a piece of gold. Water cools lava to stone, and lava ruins gold.
/// </summary>
public class PhyItem : Component, IContactReceiver2D
{
    /// <summary>
    /// The last hissing sound. No other hiss starts before it ends, because dozens of drops can turn to stone at once.
    /// </summary>
    private static AudioSource? s_hiss;

    public PhyItemType type { get; set; } = PhyItemType.Water;

    void IContactReceiver2D.OnContactStay(Collider2D other)
    {
        switch (type, other.Object.GetComponent<PhyItem>()?.type)
        {
            case (PhyItemType.Gold, PhyItemType.Lava):
                PhyGameController.Fire(CommonEventName.PhyLose);
                break;
            case (PhyItemType.Water, PhyItemType.Stone) or (PhyItemType.Lava, PhyItemType.Water or PhyItemType.Stone):
                type = PhyItemType.Stone;
                ShowType();
                other.Object.Need<Body2D>().IsContinuous = false;
                if (s_hiss == null || !s_hiss.IsPlaying)
                    s_hiss = UIMgr.instance.PlaySound("sound/phyGame/stone", OtherManager.Voice_Sound);
                break;
        }
    }

    protected override void OnStarted() => ShowType();

    private void ShowType() => Object.GetWidget<Sprite>("icon").Image = $"phy_{type}";
}
