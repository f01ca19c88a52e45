namespace Movra.Server;

internal sealed partial class LordAction
{
    /// <summary>Sets the text that other lords see at the player's castle.</summary>
    public void setSignature()
    {
        var text = Form.Text("content");
        Player.Data.Set("lord.signature",
            text.Length <= Tables["kelda_rule"].Int("sign_max") && ActionForm.IsPlain(text)
                ? text
                : throw new RefusalException("ask_41"));
        Tx.Cells.MarkChanged(Player.Place);
    }
}
