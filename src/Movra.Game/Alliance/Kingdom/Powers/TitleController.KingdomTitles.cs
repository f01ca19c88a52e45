namespace Movra.Game;

public partial class TitleController
{
    /// <summary>The effects of a kingdom's title, one a line.</summary>
    public static string GetTitleEffectDes(int titleId) => string.Join('\n', WorldController.GetKingdomTitleBuffDes(titleId));
}
