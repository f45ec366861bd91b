#pragma once

#include <optional>
#include <vector>

#include "net/NTCPClient.h"
#include "net/NURL.h"
#include "xml/NXMLItem.h"

/**
 * Sends a request to a web server. Once it is open, the body of the reply can be read from the stream.
 *
 *     NHTTPStream page;
 *     page.ConnectGet(NParseURL("example.org/check.php"), {{"cmd", "check"}});
 *     if (page.Open()) version = page.LoadLine();
 */
class NHTTPStream final : public NTCPClient {
public:
    /** Connects for a request with the parameters in the address. */
    void ConnectGet(const NURL& page, const std::vector<NAttribute>& parameters = {});
    /** Connects for a request with the parameters as a form. */
    void ConnectPost(const NURL& page, const std::vector<NAttribute>& form = {});

    /** Sends the request, and again for each redirection up to a number. False when the server refuses it. */
    bool Open(int redirections = 1);

    int Status() const { return status_; }
    /** The server's words for the status. */
    const NString& Reason() const { return reason_; }
    /** A line from the header of the reply. Throws when there is none. */
    NString GetHeader(const NString& name) const;
    /** The size of the body as the server tells it, or 0. */
    std::int64_t GetSize() override { return size_.value_or(0); }
    /** Ends with the body. Throws when that is shorter than the server has told. */
    NWritableBytes Read(NWritableBytes buffer) override;

private:
    void Connect();
    void SendRequest();
    void ReadReplyHeader();
    void BeginBody();
    void Redirect(const NString& location);

    NURL page_;
    bool isPost_ = false;
    NString query_;
    std::string body_;

    int status_ = -1;
    NString reason_;
    NAttributes headers_;
    std::optional<std::int64_t> size_;  // of the body
    std::int64_t readSize_ = 0;         // how much of the body has been read
};
