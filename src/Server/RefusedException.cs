namespace Varrowmede.Server;

/// <summary>A request that can't be answered through no fault of the server.</summary>
/// <param name="status">The HTTP status that its sender gets.</param>
internal sealed class RefusedException(int status, string reason) : Exception(reason)
{
    public int Status => status;
}
