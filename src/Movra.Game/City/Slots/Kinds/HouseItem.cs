namespace Movra.Game;

/// <summary>A house, which produces gold.</summary>
public sealed class HouseItem : ProducerItem
{
    protected override int MinSecondsToCollect => 60;

    public override string? GetResourceCode() => m_build_id == EnumBuildName.House ? "G" : null;

    /// <summary>Handles a tap. In the tutorial, the tap finishes the construction if that is free.</summary>
    public override void ShowMenuBtn()
    {
        if (!HandleClickWhenGuiding(false))
            base.ShowMenuBtn();
    }
}
