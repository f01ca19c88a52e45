/*
 * Opens the exception screen through UIMgr, handing over the error text.
 */
namespace Movra.Game;

/// <summary>Shows the last exceptions.</summary>
public class UIShowException : XUI
{
    public static void Show(string error) => UIMgr.instance.ShowUI("ShowExceptionUI", JsonTree.Create("error", error));
}
