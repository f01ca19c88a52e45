namespace Movra.Server;

internal sealed class ChatAction : GameAction
{
    public void setChatLang() => Player.Data["chat_l"] = Form.Id("lang");

    public void delChatLang() => Player.Data["chat_l"] = "";
}
