namespace Movra.Game;

/// <summary>A house, which produces gold.</summary>
public sealed class HouseItem : ProducerItem
{
    protected override int MinSecondsToCollect => 60;

    public override string? CollectRes() => m_build_id == EnumBuildName.House ? "G" : null;

    public override void ShowMenuBtn()
    {
        if (!HandleClickWhenGuiding(false))
            base.ShowMenuBtn();
    }
}
