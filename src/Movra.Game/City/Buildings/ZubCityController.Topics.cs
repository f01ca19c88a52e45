/*
 * Stores the soldier list and connects jail messages and alchemy and boat data to their handlers.
 */
namespace Movra.Game;

public partial class ZubCityController
{
    public void SetSoliderList(JsonTree soldiers) => Store.UpdatePropertySet(new JsonTree { ["soldier_list"] = soldiers });

    private void StartTopics()
    {
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_JAIL_CAPTURE_LORD, this, JailCount);
        Store.SetPropertyChangeEventListener(AlchemyPath, this, _ => CheckAlchemyRed());
        Store.SetPropertyChangeEventListener(BoatPath, this, _ => CheckBoatRed());
        // The listeners react to changes, so data stored earlier needs these direct calls.
        CheckAlchemyRed();
        CheckBoatRed();
    }
}
